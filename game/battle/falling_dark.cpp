#include "game/battle/falling_dark.h"

#include "engine/drawing/canvas.h"

namespace Korvane {
namespace {
constexpr float FallSeconds = 1.6f;        // until it is dark
constexpr float Reach = 7, Beyond = 12;    // units to where it is darkest, and from there to the end of any picture
constexpr Color Night = Color::Hex(0x0a0d14, 0.96f);
}

void FallingDark::Draw(Canvas& canvas) const
{
    const float passed = std::clamp(static_cast<float>(Time::Now() - m_Begin) / FallSeconds, 0.0f, 1.0f);
    const Color night = Night.WithAlpha(Night.a * passed);
    const Vec2 at = Object().Position();
    canvas.Disc(at, Reach, night.WithAlpha(0), night);
    canvas.Ring(at, Reach + Beyond, Beyond, night);
}
}
