#pragma once

#include "engine/drawing/drawing.h"
#include "engine/drawing/visible.h"
#include "engine/motion/animator.h"

/// Shows a drawing where its object is.
class Sprite : public Visible, public Tintable {
public:
    explicit Sprite(class Drawing drawing = {}, DrawOrder order = DrawOrder::Props, int level = 0)
        : Visible(order, level), m_Drawing(drawing)
    {
    }

    const class Drawing& Picture() const { return m_Drawing; }
    void SetPicture(class Drawing drawing) { m_Drawing = drawing; }
    Color Tint() const { return m_Tint; }
    void SetTint(Color tint) { m_Tint = tint; }
    void SetMotionTint(Color tint) override { m_MotionTint = tint; }

private:
    void Draw(Canvas& canvas) const override;

    class Drawing m_Drawing;
    Color m_Tint;
    Color m_MotionTint;
};
