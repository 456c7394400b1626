// Who fights between the beach and the battery.

#include "engine/core/random.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/ai/vehicle_base.h"
#include "game/frame/by_difficulty.h"
#include "game/kinds/items.h"
#include "game/modes/capture/overlord.h"

namespace Korvane {
namespace {
using enum Equipment;
using enum FieldUnit;

constexpr float EnemyDistance = 25;    // units beyond the least place
constexpr Equipment UnitWeapons[] = {Weapon_M4A1, Weapon_M16A4, Weapon_BenelliM4, Weapon_AA12,
                                     Weapon_MP7,  Weapon_MK153, Weapon_MK14,      Weapon_M32};

/// How one kind is topped up, on either side. Seconds are those from `Easy` to `HellsHighway`.
struct Production {
    std::optional<FieldUnit> Kind;    // none: soldiers
    int Limit;                        // alive
    float Pause[7];                   // after each
    float Predelay[7];                // before the first
};
constexpr Production Productions[] = {
    {std::nullopt, 8, {3, 3, 2.75f, 2.5f, 2, 2, 2}, {}},
    {HMGV, 4, {45, 30, 20, 15, 15, 15, 15}, {}},
    {IFV, 2, {125, 95, 65, 45, 25, 25, 25}, {70, 55, 35, 55, 35, 35, 35}},
    {MBT, 1, {325, 205, 165, 105, 95, 95, 95}, {180, 150, 135, 120, 110, 110, 110}},
};
}

void Overlord::StartArmies()
{
    static_assert(std::size(Productions) == ProducedKinds);
    for (const auto& place : m_BunkerSpawnPoints)
        CreateEnemyBunker(place->Position());
    SpawnStartingUnits();
    for (const auto team : {UnitTeam::Ally, UnitTeam::Enemy}) {
        for (size_t kind = 0; kind < ProducedKinds; ++kind)
            Start(CoSpawnUnits(team, kind));
    }
}

/// Whoever falls is replaced at once, if the last one came long enough ago.
Routine Overlord::CoSpawnUnits(UnitTeam team, size_t kind)
{
    const auto& production = Productions[kind];
    int& alive = m_AliveUnits[team == UnitTeam::Enemy][kind];
    if (const float predelay = ByDifficulty(production.Predelay); predelay > 0)
        co_await Seconds(predelay);
    while (!Clear()) {
        if (alive >= production.Limit) {
            co_await NextFrame();
            continue;
        }
        const Vec2 place = team == UnitTeam::Enemy ? GetEnemySpawnPosition() : m_AllySpawnPoint->Position();
        if (production.Kind)
            CountWhileAlive(alive, SpawnVehicle(team, *production.Kind, place), *this);
        else
            CountWhileAlive(alive, FieldUnits::SpawnRegular(team, place, Random::Pick(UnitWeapons), Hat_TacticalHelmet), *this);
        co_await Seconds(ByDifficulty(production.Pause));
    }
}

Vec2 Overlord::GetEnemySpawnPosition() const
{
    const auto ally = GetFurthestAlly();
    const Vec2 least = m_EnemyMinimumSpawnPoint->Position();
    return ally && ally->Object().Position().x < least.x ? least + Vec2{EnemyDistance, 0} : CaptureMode::GetEnemySpawnPosition();
}

void Overlord::Equip(UnitSpawnData& unit, FieldUnit gunner) const
{
    FieldUnits::EquipGunner(unit, gunner, Weapon_Ameli, Hat_TacticalHelmet);
    unit.WearsSantaHat = false;
}

void Overlord::CreateEnemyBunker(Vec2 place) { SpawnVehicle(UnitTeam::Enemy, Bunker, place).CurrentWeapon()->ResetFireLock(); }
}
