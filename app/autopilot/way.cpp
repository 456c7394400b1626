#include "app/autopilot/way.h"

#include "engine/physics/physics.h"

namespace Korvane {
namespace {
constexpr float OverCover = 3.5f;    // units above the ground: over all that people hide behind, below all ceilings
constexpr float FloorHeight = 3;
constexpr float ShotHeight = 1.4f;    // of one who stands
constexpr float GateHeight = 1;
constexpr float StallReach = 0.8f;    // units: one at the gate is served from this side

/// The last bit of the way doesn't count.
bool IsBlocked(Vec2 from, Vec2 to, float height, uint32_t layers, float reach = 0)
{
    const float way = to.x - from.x;
    return Physics::Ray(from + Vec2{0, height}, {way < 0 ? -1.0f : 1.0f, 0}, std::max(std::abs(way) - reach, 0.0f), layers).has_value();
}
}

bool Way::IsOpen(Vec2 from, Vec2 to)
{
    static const uint32_t walls = Layers::Mask("Ground");
    return std::abs(from.y - to.y) < FloorHeight && !IsBlocked(from, to, OverCover, walls);
}

bool Way::IsCovered(Vec2 from, Vec2 to)
{
    static const uint32_t cover = Layers::Mask({"Ground", "Obstacle"});
    return IsBlocked(from, to, ShotHeight, cover);
}

bool Way::IsWithinGates(Vec2 from, Vec2 to)
{
    static const uint32_t gates = Layers::Mask("PlayerStop");
    return !IsBlocked(from, to, GateHeight, gates, StallReach);
}
}
