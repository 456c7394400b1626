#include "game/ai/target.h"

#include "engine/physics/physics.h"
#include "game/battle/in_game_unit_manager.h"

namespace Korvane::AI {
namespace {
/// Returns the closest of these units to the position, or null. Units that fly higher than `maxFlight` are ignored.
BaseCharacterController* FindClosest(const std::vector<Ref<BaseCharacterController>>& units, Vec2 position, FlightLevel maxFlight)
{
    BaseCharacterController* closest = nullptr;
    float closestSquaredDistance = std::numeric_limits<float>::max();
    for (const auto& unitRef : units) {
        auto* unit = unitRef.Get();
        if (!unit || unit->m_FlightLevel > maxFlight)
            continue;
        const float squaredDistance = (unit->Object().Position() - position).LengthSquared();
        if (squaredDistance < closestSquaredDistance) {
            closestSquaredDistance = squaredDistance;
            closest = unit;
        }
    }
    return closest;
}
}

/// Returns the closest opponent that flies no higher than `maxFlight`. If there is none, returns the place to which the unit's team
/// advances.
Target Target::Closest(const BaseCharacterController& unit, FlightLevel maxFlight)
{
    auto& units = InGameUnitManager::Instance();
    const bool isAlly = unit.m_UnitTeam == UnitTeam::Ally;
    const auto& opponents = units.GetSpawnedUnits(isAlly ? UnitTeam::Enemy : UnitTeam::Ally);
    if (const auto* opponent = FindClosest(opponents, unit.Object().Position(), maxFlight))
        return {.Object = opponent->Object(), .Health = opponent->Health()};
    return {.Object = isAlly ? units.m_AllyDefaultTargetPoint : units.m_EnemyDefaultTargetPoint, .Health = nullptr};
}

bool Target::IsLeftOf(const BaseCharacterController& unit) const { return Object && unit.Object().Position().x > Object->Position().x; }

/// Whether there is no wall between two characters who stand at these positions.
bool HasClearView(Vec2 from, Vec2 to)
{
    constexpr float eyeHeight = 1.5f;    // units
    static const uint32_t walls = Layers::Mask("Ground");
    const Vec2 difference = to - from;
    const float distance = difference.Length();
    if (distance == 0)
        return true;
    const Vec2 direction = difference / distance;
    return !Physics::Ray(from + Vec2{0, eyeHeight}, direction, distance, walls);
}
}
