#include "game/battle/in_game_unit_manager.h"

#include "engine/core/time.h"
#include "engine/room/network_objects.h"
#include "engine/scene/world.h"

namespace Korvane {

namespace {
constexpr float DefaultHealth = 100;
constexpr float Abyss = -300;    // units: far below the ground of every level
}

/// Who falls out of the level dies: a wave waits for its last enemy.
void InGameUnitManager::OnFrame()
{
    for (const auto& side : m_SpawnedUnits) {
        const auto isLost = [](const auto& unit) { return unit && unit->Object().Position().y < Abyss; };
        if (const auto lost = std::ranges::find_if(side, isLost); lost != side.end())
            Ref(*lost)->Health().Kill();    // which takes him off the list
    }
}

/// Each stands in the world by itself, so nobody looks for them among the limbs of the others.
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

BaseCharacterController& InGameUnitManager::SpawnUnit(std::string_view key, Vec2 position)
{
    auto& unit = *NetworkObjects::Create(key, position).Get<BaseCharacterController>();
    unit.Health().Initialize(&unit, DefaultHealth);
    return unit;
}

BaseCharacterController& InGameUnitManager::SpawnFor(UnitTeam team, std::string_view key, Vec2 position)
{
    auto& unit = SpawnUnit(key, position);
    unit.ForceInitialize();
    GetSpawnedUnits(team).emplace_back(unit);
    using Weapon::DamageType;
    unit.Health().OnDead().Add(this, [this, team, unit = Ref(unit)](Health&, int, DamageType cause, float) {
        std::erase(GetSpawnedUnits(team), unit);
        if (team == UnitTeam::Enemy && cause != DamageType::System) {
            m_LastFallenEnemy = unit->Object().Position();
            m_LastFallenAt = Time::Now();
        }
    });
    return unit;
}

std::optional<Vec2> InGameUnitManager::JustFallenEnemy() const
{
    constexpr double moment = 0.5;    // seconds
    return m_LastFallenAt >= 0 && Time::Now() - m_LastFallenAt <= moment ? std::optional(m_LastFallenEnemy) : std::nullopt;
}

BaseCharacterController& InGameUnitManager::SpawnAlly(std::string_view key, Vec2 position)
{
    return SpawnFor(UnitTeam::Ally, key, position);
}

BaseCharacterController& InGameUnitManager::SpawnEnemy(std::string_view key, Vec2 position)
{
    auto& unit = SpawnFor(UnitTeam::Enemy, key, position);
    m_OnEnemySpawn.Raise(unit.Object());
    return unit;
}
}
