#pragma once

#include "engine/drawing/visible.h"

namespace Korvane {
class Sky;

/// The air before a far layer: mist over the ground, in the colour of the horizon, and the sky's light shining through.
class Air : public Visible {
public:
    Air(Sky& sky, float strength, DrawOrder order, int level) : Visible(order, level), m_Sky(sky), m_Strength(strength) {}

    Ref<Sky> m_Sky;
    float m_Strength;         // 0 to 1
    float m_Height = 4.5f;    // units over which the mist clears

private:
    void Draw(Canvas& canvas) const override;
};
}
