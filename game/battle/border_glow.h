#pragma once

#include "engine/interface/visual.h"
#include "engine/scene/component.h"

namespace Korvane {
/// Light that falls inwards from the four edges of its area.
class BorderGlow : public Component, public Visual {
public:
    Color m_Tint;
    float m_Depth = 88;    // units that it reaches

private:
    void Draw(Canvas& canvas, Rect area, Color tint) const override;
};
}
