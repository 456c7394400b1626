#pragma once

#include "engine/drawing/drawing.h"
#include "engine/drawing/visible.h"

namespace Korvane {
/// A thunderstorm in the distance: every few seconds a bolt somewhere in the sky, and its light over all behind it.
class Lightning : public Visible {
public:
    explicit Lightning(Drawing bolt) : Visible(DrawOrder::Sky, 2), m_Bolt(bolt) {}

    float m_Pause = 7;    // seconds from one to the next, roughly
    Color m_Flash = Color::Hex(0xd9dcff, 0.4f);

private:
    void Draw(Canvas& canvas) const override;

    Drawing m_Bolt;    // stands on the horizon
};
}
