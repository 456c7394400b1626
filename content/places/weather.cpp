#include "content/places/weather.h"

#include "engine/core/screen.h"
#include "engine/core/time.h"
#include "engine/drawing/canvas.h"
#include "engine/drawing/detail.h"

namespace Korvane {
namespace {
constexpr float Margin = 80;    // how far beyond the edges of the screen pieces appear and disappear; the screen is 1080 units high

/// What is random for each drop or flake.
enum class Trait : uint32_t { Nearness, X, Y };

/// Returns a random number from 0 to 1 for a trait of a piece. It is the same in each frame.
float RandomOf(int piece, Trait trait)
{
    constexpr uint32_t traitCount = 3;
    // A usual hash function: it mixes the bits, so that neighboring numbers give quite different results.
    uint32_t hash = (static_cast<uint32_t>(piece) * traitCount + static_cast<uint32_t>(trait)) * 0x9e3779b9u;
    hash = (hash ^ (hash >> 16)) * 0x85ebca6bu;
    hash = (hash ^ (hash >> 13)) * 0xc2b2ae35u;
    return static_cast<float>((hash ^ (hash >> 16)) >> 8) / (1 << 24);    // uses 24 bits, which a `float` holds exactly
}

/// Returns the remainder of `position` divided by `range`. It is never negative.
float Wrapped(double position, float range) { return static_cast<float>(position - std::floor(position / range) * range); }

/// Draws a flake, or a drop with a tail. A nearer piece is larger.
void DrawPiece(Canvas& canvas, const WeatherStyle& style, Vec2 position, float nearness)
{
    const bool isFlake = style.Length <= 0;
    if (isFlake) {
        const float radius = style.Width * nearness;
        canvas.Disc(position, radius, style.Tint);
        return;
    }
    const float width = style.Width * nearness;
    const Vec2 direction = style.Speed.Normalized();
    const Vec2 side = Vec2{-direction.y, direction.x} * (width / 2);
    const Vec2 tail = position - direction * (style.Length * nearness);
    canvas.Triangle(position - side, position + side, tail, style.Tint);
}
}

/// Draws all pieces where they are now. They fly through an area a little larger than the screen. A piece that leaves it comes in
/// again on the opposite side.
void Weather::Draw(Canvas& canvas) const
{
    const Affine view = canvas.View();
    const double now = Time::Now();
    const float ground = (view * Vec2{}).y;
    const float cameraShift = view.tx;    // lets the pieces pass by when the camera moves
    const float areaWidth = Screen::Width() + 2 * Margin;
    const float areaHeight = Screen::Height - ground + Margin;
    const int count = static_cast<int>(static_cast<float>(m_Style.Count) * Detail::Chosen().ParticleFactor);
    canvas.SetView({});    // the positions that follow are on the screen, not in the world
    for (int i = 0; i < count; ++i) {
        const float nearness = 0.6f + 0.8f * RandomOf(i, Trait::Nearness);    // multiplies the size and speed of the piece
        const double sway = m_Style.Sway * std::sin(now * nearness + i);
        const double x = RandomOf(i, Trait::X) * areaWidth + (now * m_Style.Speed.x + cameraShift) * nearness + sway;
        const double y = RandomOf(i, Trait::Y) * areaHeight + now * m_Style.Speed.y * nearness;
        const Vec2 position{Wrapped(x, areaWidth) - Margin, Wrapped(y, areaHeight) + ground};
        DrawPiece(canvas, m_Style, position, nearness);
    }
    canvas.SetView(view);
}
}
