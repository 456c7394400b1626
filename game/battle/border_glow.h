#pragma once

#include "engine/interface/visual.h"
#include "engine/scene/component.h"

namespace Korvane {
/// Draws a glow along the four edges of its area. It fades out towards the middle.
class BorderGlow : public Component, public ControlVisual {
public:
    Color m_Tint;
    float m_Depth = 88;    // units from the edge to the end of the glow

private:
    void Draw(Canvas& canvas, Rect area, Color tint) const override;
};
}
