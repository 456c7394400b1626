#pragma once

#include "content/places/sky.h"
#include "engine/drawing/drawing.h"

namespace Korvane {
/// The sun or the moon. It is drawn at the center of the glow in the sky.
class Orb : public Visible {
public:
    Orb(Sky& sky, Drawing drawing) : Visible(DrawOrder::Sky, 1), m_Sky(sky), m_Drawing(drawing) {}

private:
    void Draw(Canvas& canvas) const override;

    Ref<Sky> m_Sky;
    Drawing m_Drawing;
};
}
