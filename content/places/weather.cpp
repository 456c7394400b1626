#include "content/places/weather.h"

#include "engine/core/screen.h"
#include "engine/core/time.h"
#include "engine/drawing/canvas.h"
#include "engine/drawing/detail.h"

namespace Korvane {
namespace {
constexpr float Margin = 80;    // screen units beyond the edges, so that nothing appears at once

/// The same numbers between 0 and 1 for each piece in every frame.
float Part(int piece, uint32_t which)
{
    uint32_t mixed = (static_cast<uint32_t>(piece) * 3 + which) * 0x9e3779b9u;
    mixed = (mixed ^ mixed >> 16) * 0x85ebca6bu;
    mixed = (mixed ^ mixed >> 13) * 0xc2b2ae35u;
    return static_cast<float>((mixed ^ mixed >> 16) >> 8) / (1 << 24);
}

float Wrapped(double at, float range) { return static_cast<float>(at - std::floor(at / range) * range); }
}

void Weather::Draw(Canvas& canvas) const
{
    const Affine view = canvas.View();
    const double now = Time::Now();
    const float ground = (view * Vec2{}).y;
    const float width = Screen::Width() + 2 * Margin, height = Screen::Height - ground + Margin;
    const Vec2 way = m_Style.Speed.Normalized();
    const int count = static_cast<int>(static_cast<float>(m_Style.Count) * Detail::Chosen().Pieces);
    canvas.SetView({});
    for (int i = 0; i < count; ++i) {
        const float nearness = 0.6f + 0.8f * Part(i, 0);
        const float sway = m_Style.Sway * std::sin(static_cast<float>(std::fmod(now, 1000.0)) * nearness + static_cast<float>(i));
        // It falls in the world: whoever walks on passes it.
        const double x = Part(i, 1) * width + (now * m_Style.Speed.x + view.tx) * nearness + sway;
        const double y = Part(i, 2) * height + now * m_Style.Speed.y * nearness;
        const Vec2 at{Wrapped(x, width) - Margin, Wrapped(y, height) + ground};
        const float size = m_Style.Width * nearness;
        if (m_Style.Length <= 0) {
            canvas.Disc(at, size, m_Style.Tint);
            continue;
        }
        const Vec2 side = Vec2{-way.y, way.x} * (size / 2), tail = at - way * (m_Style.Length * nearness);
        canvas.Triangle(at - side, at + side, tail, m_Style.Tint);
    }
    canvas.SetView(view);
}
}
