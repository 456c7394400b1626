#pragma once

#include "engine/drawing/visible.h"

namespace Korvane {
/// How all that falls or drifts through the air looks: rain, snow, ash, dust.
struct WeatherStyle {
    int Count = 0;       // pieces on the screen
    Vec2 Speed;          // screen units a second
    float Length = 0;    // screen units along its way; 0: a flake
    float Width = 2;     // screen units
    Color Tint;
    float Sway = 0;    // screen units to both sides, as flakes have it
};

/// Weather from the ground up, wherever the camera is. What is nearer falls faster and is larger.
class Weather : public Visible {
public:
    explicit Weather(const WeatherStyle& style, DrawOrder order = DrawOrder::Effects, int level = 0) : Visible(order, level), m_Style(style)
    {
    }

    WeatherStyle m_Style;

private:
    void Draw(Canvas& canvas) const override;
};
}
