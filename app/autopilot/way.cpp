#include "app/autopilot/way.h"

#include "engine/physics/physics.h"

namespace Korvane {
namespace {
// Heights in units above the ground.
constexpr float WallHeight = 3.5f;    // above all cover, below all ceilings: only walls are as high
constexpr float FloorHeight = 3;
constexpr float ShotHeight = 1.4f;    // of the weapon of a standing soldier
constexpr float GateHeight = 1;

constexpr float ShopReach = 0.8f;    // units; the player can use a shop from this distance, also through a gate

/// Whether an object of these layers is between the two positions, at this height. Ignores the last `ignoredDistance` units before `to`.
bool IsBlocked(Vec2 from, Vec2 to, float height, uint32_t layers, float ignoredDistance = 0)
{
    const float offset = to.x - from.x;
    const Vec2 direction{offset < 0 ? -1.0f : 1.0f, 0};
    const float distance = std::max(std::abs(offset) - ignoredDistance, 0.0f);
    return Physics::Ray(from + Vec2{0, height}, direction, distance, layers).has_value();
}
}

bool Way::IsOpen(Vec2 from, Vec2 to)
{
    static const uint32_t walls = Layers::Mask("Ground");
    const bool isSameFloor = std::abs(from.y - to.y) < FloorHeight;
    return isSameFloor && !IsBlocked(from, to, WallHeight, walls);
}

bool Way::IsCovered(Vec2 from, Vec2 to)
{
    static const uint32_t cover = Layers::Mask({"Ground", "Obstacle"});
    return IsBlocked(from, to, ShotHeight, cover);
}

bool Way::HasNoGateBetween(Vec2 from, Vec2 to)
{
    static const uint32_t gates = Layers::Mask("PlayerStop");
    return !IsBlocked(from, to, GateHeight, gates, ShopReach);
}
}
