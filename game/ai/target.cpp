#include "game/ai/target.h"

#include "engine/physics/physics.h"
#include "game/battle/in_game_unit_manager.h"

namespace Korvane::AI {
Target Target::Closest(const BaseCharacterController& unit, Flight highest)
{
    auto& units = InGameUnitManager::Instance();
    const bool isAlly = unit.m_UnitTeam == UnitTeam::Ally;
    const Vec2 here = unit.Object().Position();
    const BaseCharacterController* closest = nullptr;
    float distance = std::numeric_limits<float>::max();    // squared
    for (const auto& opponent : units.GetSpawnedUnits(isAlly ? UnitTeam::Enemy : UnitTeam::Ally)) {
        const auto* other = opponent.Get();
        if (!other)
            continue;
        const float way = (other->Object().Position() - here).LengthSquared();
        if (way < distance && other->m_Flight <= highest) {
            distance = way;
            closest = other;
        }
    }
    if (closest)
        return {closest->Object(), closest->Health()};
    return {isAlly ? units.m_AllyDefaultTargetPoint : units.m_EnemyDefaultTargetPoint, nullptr};
}

bool Target::IsLeftOf(const BaseCharacterController& unit) const { return Place && unit.Object().Position().x > Place->Position().x; }

bool HasClearView(Vec2 from, Vec2 to)
{
    constexpr float eyeHeight = 1.5f;    // units
    static const uint32_t walls = Layers::Mask("Ground");
    const Vec2 way = to - from;
    const float distance = way.Length();
    return distance == 0 || !Physics::Ray(from + Vec2{0, eyeHeight}, way / distance, distance, walls);
}
}
