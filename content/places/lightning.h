#pragma once

#include "engine/drawing/drawing.h"
#include "engine/drawing/visible.h"

namespace Korvane {
/// A distant thunderstorm: from time to time, a bolt of lightning appears somewhere on the horizon and lights up the sky.
class Lightning : public Visible {
public:
    explicit Lightning(Drawing bolt) : Visible(DrawOrder::Sky, 2), m_Bolt(bolt) {}

    float m_Interval = 7;    // seconds between two bolts, on average
    Color m_Flash = Color::Hex(0xd9dcff, 0.4f);

private:
    void Draw(Canvas& canvas) const override;

    Drawing m_Bolt;
};
}
