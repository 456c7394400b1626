#pragma once

#include "engine/drawing/visible.h"

namespace Korvane {
class Sky;

/// Mist in front of a distant layer of the landscape. It is thickest at the ground, has the color of the horizon and lets the light of the
/// sky shine through.
class Mist : public Visible {
public:
    Mist(Sky& sky, float strength, DrawOrder order, int level) : Visible(order, level), m_Sky(sky), m_Strength(strength) {}

    Ref<Sky> m_Sky;
    float m_Strength;         // how opaque the mist is at the ground, 0 to 1
    float m_Height = 4.5f;    // units above the ground where the mist ends

private:
    void Draw(Canvas& canvas) const override;
};
}
