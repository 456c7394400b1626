#pragma once

#include "engine/drawing/visible.h"

#include <functional>

struct PlaceLight;

namespace Korvane {
/// The sky behind a level: its colours from the horizon up, and one light in it. Fills the screen wherever the camera is.
/// It is drawn first, and its light falls on all figures that follow.
class Sky : public Visible {
public:
    Sky() : Visible(DrawOrder::Sky) {}

    Color m_Horizon = Color::Hex(0x9aa6a4), m_Middle = Color::Hex(0x5d7b8d), m_Top = Color::Hex(0x2f4d66);
    float m_HorizonHeight = 0;                  // units above the ground's height 0
    Color m_Light = Color::Hex(0xffd27a, 0);    // its alpha is its strength; clear for none
    Vec2 m_LightPlace{0.7f, 0.35f};             // in parts of the screen
    float m_LightSize = 420;                    // screen units

    /// The light over what is behind it, in one layer, since large layers cost the most. `behind` tells the colour at a
    /// height of the screen; it runs evenly between the `bends`.
    void DrawLight(Canvas& canvas, float strength, std::initializer_list<float> bends, const std::function<Color(float)>& behind) const;

private:
    void Draw(Canvas& canvas) const override;
    PlaceLight LightBelow() const;
};
}
