#include "game/battle/dark_vignette.h"

#include "engine/drawing/canvas.h"

namespace Korvane {
namespace {
constexpr float FadeSeconds = 1.6f;     // from the start until the darkness is complete
constexpr float GradientRadius = 7;     // units; it is clear at the object and fully dark from this distance on
constexpr float OuterRingWidth = 12;    // units; wide enough to cover the rest of the view
constexpr Color Darkness = Color::Hex(0x0a0d14, 0.96f);
}

void DarkVignette::Draw(Canvas& canvas) const
{
    const float progress = std::clamp(static_cast<float>(Time::Now() - m_StartTime) / FadeSeconds, 0.0f, 1.0f);
    const Color color = Darkness.WithAlpha(Darkness.a * progress);
    const Vec2 center = Object().Position();
    const Color clear = color.WithAlpha(0);
    canvas.Disc(center, GradientRadius, clear, color);                              // clear in the middle, dark at the edge
    canvas.Ring(center, GradientRadius + OuterRingWidth, OuterRingWidth, color);    // covers the rest of the view, outside the disc
}
}
