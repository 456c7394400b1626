#include "content/places/lightning.h"

#include "engine/core/screen.h"
#include "engine/core/time.h"
#include "engine/drawing/canvas.h"

namespace Korvane {
namespace {
constexpr double BoltSeconds = 0.45;

/// What is random for each bolt.
enum class Trait { Moment = 1, Position = 2 };

/// Returns a random number from 0 to 1. It is always the same for the same bolt and trait.
double RandomOf(double boltNumber, Trait trait)
{
    return std::abs(std::fmod(std::sin(boltNumber * 12.9898 + static_cast<double>(trait)) * 43758.5453, 1.0));
}

/// Returns the brightness of a bolt from 0 to 1, `age` seconds after it has appeared. The bolt fades and flickers once.
float BrightnessAt(double age)
{
    if (age < 0 || age > BoltSeconds)
        return 0;
    const double flicker = age > 0.1 && age < 0.16 ? 0.2 : 1;
    return static_cast<float>((1 - age / BoltSeconds) * flicker);
}
}

/// Draws the present bolt and its light on the sky. Draws nothing in the time between two bolts.
void Lightning::Draw(Canvas& canvas) const
{
    // Each interval of `m_Interval` seconds has one bolt, at a random moment.
    constexpr double maxDelay = 0.8;    // share of the interval; a bolt that appears no later than this fades before the interval ends
    const double boltNumber = std::floor(Time::Now() / m_Interval);
    const double appearedAt = (boltNumber + RandomOf(boltNumber, Trait::Moment) * maxDelay) * m_Interval;
    const float brightness = BrightnessAt(Time::Now() - appearedAt);
    if (brightness <= 0)
        return;
    const Affine view = canvas.View();
    const float horizon = (view * Vec2{}).y;    // height of the level's ground on the screen
    canvas.SetView({});                         // the positions that follow are on the screen, not in the world
    const float flash = m_Flash.a * brightness;
    const Rect sky{.Min = {0, horizon}, .Max = Screen::Size()};
    const Color atHorizon = m_Flash.WithAlpha(flash), atTop = m_Flash.WithAlpha(flash * 0.4f);
    canvas.Gradient(sky, atHorizon, atTop);
    const auto position = static_cast<float>(0.1 + 0.8 * RandomOf(boltNumber, Trait::Position));    // share of the screen's width
    // The bolt is scaled like an object of the level. The lower edge of its drawing is on the horizon.
    const Affine boltView{view.a, 0, 0, view.d, position * Screen::Width(), horizon};
    m_Bolt.Draw(canvas, boltView, Color{1, 1, 1, brightness});
    canvas.SetView(view);
}
}
