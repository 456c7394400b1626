#pragma once

#include "engine/drawing/visible.h"

#include <functional>

struct PlaceLight;

namespace Korvane {
/// The sky behind a level: a vertical gradient of three colors with the glow of one light in it. It fills the screen wherever the camera
/// is. It is drawn before everything else, because it also sets the light that falls on all figures.
class Sky : public Visible {
public:
    Sky() : Visible(DrawOrder::Sky) {}

    Color m_HorizonColor = Color::Hex(0x9aa6a4), m_MiddleColor = Color::Hex(0x5d7b8d), m_TopColor = Color::Hex(0x2f4d66);
    float m_HorizonHeight = 0;                       // units above the ground
    Color m_LightColor = Color::Hex(0xffd27a, 0);    // its alpha is the strength of the light; 0: no light
    Vec2 m_LightPosition{0.7f, 0.35f};               // shares of the screen's width and height, from its lower left corner
    float m_LightSize = 420;                         // radius of the glow; the screen is 1080 units high

    /// Fills the screen with a background and the glow of the light over it. Both are drawn as a single layer, because large layers cost
    /// the most time. `strength` multiplies the strength of the glow. `backgroundAt` returns the color of the background at a height above
    /// the lower edge of the screen. Between the heights in `colorStops`, this color must change evenly.
    void DrawWithGlow(Canvas& canvas, float strength, std::initializer_list<float> colorStops,
                      const std::function<Color(float)>& backgroundAt) const;

private:
    void Draw(Canvas& canvas) const override;
    PlaceLight LightOnFigures() const;
};
}
