#include "content/places/lightning.h"

#include "engine/core/screen.h"
#include "engine/core/time.h"
#include "engine/drawing/canvas.h"

namespace Korvane {
/// Draws the present bolt and its light on the sky. Draws nothing in the time between two bolts.
void Lightning::Draw(Canvas& canvas) const
{
    constexpr double BoltSeconds = 0.45;
    constexpr double MaxDelay = 0.8;    // share of the interval after which no bolt appears, so that each bolt ends in its interval
    // Time is divided into intervals of `m_Interval` seconds. Each has one bolt, at a random moment.
    const double intervalNumber = std::floor(Time::Now() / m_Interval);
    // Returns a number from 0 to 1 that stays the same during the interval. Each seed gives another number.
    const auto random = [=](double seed) { return std::abs(std::fmod(std::sin(intervalNumber * 12.9898 + seed) * 43758.5453, 1.0)); };
    const double age = Time::Now() - (intervalNumber + random(1) * MaxDelay) * m_Interval;    // seconds since the bolt appeared
    if (age < 0 || age > BoltSeconds)
        return;
    const double flicker = age > 0.1 && age < 0.16 ? 0.2 : 1;    // the bolt is dark for a moment
    const float brightness = static_cast<float>((1 - age / BoltSeconds) * flicker);
    const Affine view = canvas.View();
    const float horizon = (view * Vec2{}).y;    // where the height 0 of the level is on the screen
    canvas.SetView({});                         // the positions that follow are in screen units
    const float flash = m_Flash.a * brightness;
    canvas.Gradient({{0, horizon}, Screen::Size()}, m_Flash.WithAlpha(flash), m_Flash.WithAlpha(flash * 0.4f));
    const float x = static_cast<float>(0.1 + 0.8 * random(2)) * Screen::Width();    // not near the sides of the screen
    // The bolt stands on the horizon and is as large as it would be in the level.
    m_Bolt.Draw(canvas, {view.a, 0, 0, view.d, x, horizon}, Color{1, 1, 1, brightness});
    canvas.SetView(view);
}
}
