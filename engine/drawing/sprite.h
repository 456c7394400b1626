#pragma once

#include "engine/drawing/drawing.h"
#include "engine/drawing/visible.h"

/// Shows a drawing at its object.
class Sprite : public TintedVisible {
public:
    explicit Sprite(Drawing drawing = {}, DrawOrder order = DrawOrder::Props, int level = 0)
        : TintedVisible(order, level), m_Drawing(drawing)
    {
    }

    const Drawing& Picture() const { return m_Drawing; }
    void SetPicture(Drawing drawing) { m_Drawing = drawing; }

private:
    void Draw(Canvas& canvas) const override;

    Drawing m_Drawing;
};
