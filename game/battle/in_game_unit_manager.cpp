#include "game/battle/in_game_unit_manager.h"

#include "engine/core/time.h"
#include "engine/room/network_objects.h"
#include "engine/scene/world.h"

namespace Korvane {
namespace {
constexpr float DefaultHealth = 100;
constexpr float MinHeight = -300;              // units; y position far below the ground of every level
constexpr double KillPositionSeconds = 0.5;    // how long `FindRecentKillPosition` returns the position of a kill
}

/// Kills units that have fallen out of the level. Otherwise, modes would wait forever for the last enemy of a wave.
void InGameUnitManager::OnFrame()
{
    for (const auto* units : {&m_SpawnedAllies, &m_SpawnedEnemies}) {
        const auto hasFallenOut = [](const auto& unit) { return unit && unit->Object().Position().y < MinHeight; };
        const auto found = std::ranges::find_if(*units, hasFallenOut);    // one of each team in a frame is enough
        if (found == units->end())
            continue;
        const Ref unit = *found;    // a copy, because its death removes it from the list
        unit->Health().Kill();      // if another machine controls the unit, this sends the damage there
    }
}

/// Returns the living units of a team. Only searches the root objects, because units have no parents.
InGameUnitManager::UnitList InGameUnitManager::FindLiving(UnitTeam team)
{
    UnitList living;
    for (const auto& root : World::Get().Roots()) {
        const auto unit = root->IsActive() ? root->Get<BaseCharacterController>() : nullptr;
        if (unit && unit->m_UnitTeam == team && !unit->Health().Dead())
            living.push_back(unit);
    }
    return living;
}

void InGameUnitManager::AddAlly(BaseCharacterController& unit)
{
    if (std::ranges::count(m_SpawnedAllies, &unit) == 0)
        m_SpawnedAllies.emplace_back(unit);
}

void InGameUnitManager::Remove(const BaseCharacterController* unit)
{
    for (auto* units : {&m_SpawnedAllies, &m_SpawnedEnemies})
        std::erase(*units, unit);
}

BaseCharacterController& InGameUnitManager::SpawnUnit(std::string_view pool, Vec2 position)
{
    auto& unit = *NetworkObjects::Create(pool, position).Get<BaseCharacterController>();
    unit.Health().Initialize(&unit, DefaultHealth);
    return unit;
}

/// Creates a unit that stays in the list of its team until it dies.
BaseCharacterController& InGameUnitManager::SpawnForTeam(UnitTeam team, std::string_view pool, Vec2 position)
{
    auto& unit = SpawnUnit(pool, position);
    unit.ForceInitialize();    // the one-time set-up, which would otherwise wait for the first frame
    (team == UnitTeam::Enemy ? m_SpawnedEnemies : m_SpawnedAllies).emplace_back(unit);
    using Weapon::DamageType;
    unit.Health().OnDead().Add(this, [this, team, unit = Ref(unit)](Health&, int, DamageType damageType, float) {
        Remove(unit.Get());
        const bool wasKilledInFight = damageType != DamageType::System;
        if (team == UnitTeam::Enemy && wasKilledInFight) {
            m_LastKillPosition = unit->Object().Position();
            m_LastKillAt = Time::Now();
        }
    });
    return unit;
}

std::optional<Vec2> InGameUnitManager::FindRecentKillPosition() const
{
    const bool isRecent = m_LastKillAt >= 0 && Time::Now() - m_LastKillAt <= KillPositionSeconds;
    return isRecent ? std::optional(m_LastKillPosition) : std::nullopt;
}

BaseCharacterController& InGameUnitManager::SpawnAlly(std::string_view pool, Vec2 position)
{
    return SpawnForTeam(UnitTeam::Ally, pool, position);
}

BaseCharacterController& InGameUnitManager::SpawnEnemy(std::string_view pool, Vec2 position)
{
    auto& unit = SpawnForTeam(UnitTeam::Enemy, pool, position);
    m_OnEnemySpawn.Raise(unit.Object());
    return unit;
}
}
