#pragma once

#include "engine/drawing/visible.h"

namespace Korvane {
/// How rain, snow, ash or dust looks: many equal pieces that fall or drift. The screen is 1080 units high.
struct WeatherStyle {
    int Count = 0;       // pieces on the screen
    Vec2 Speed;          // units a second, to the right and upwards
    float Length = 0;    // units in the direction of flight; 0: the piece is a round flake
    float Width = 2;     // units; for a flake, this is the radius
    Color Tint;
    float Sway = 0;    // units that a piece sways to each side
};

/// Rain, snow, ash or dust above the ground. It fills the screen wherever the camera is. Near pieces are larger and faster
/// than distant ones.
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
