#include "engine/core/random.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/ai/vehicle_base.h"
#include "game/frame/by_difficulty.h"
#include "game/kinds/items.h"
#include "game/modes/capture/overlord.h"
#include "game/weapons/weapon_base.h"

namespace Korvane {
namespace {
using enum Equipment;
using enum FieldUnit;

constexpr float BeachSpawnDistance = 25;    // units from the end of the beach to new enemies, while all allies are on the beach
constexpr Equipment SoldierWeapons[] = {Weapon_M4A1, Weapon_M16A4, Weapon_BenelliM4, Weapon_AA12,
                                        Weapon_MP7,  Weapon_MK153, Weapon_MK14,      Weapon_M32};

/// How one kind of unit is produced. Both sides use the same values, and `MaxAlive` limits each side separately. The arrays contain
/// seconds, one value for each difficulty, from `Easy` to `HellsHighway`.
struct Production {
    std::optional<FieldUnit> Vehicle;    // null: soldiers
    int MaxAlive;
    float Interval[7];
    float InitialDelay[7];
};
constexpr Production Productions[] = {
    {std::nullopt, 8, {3, 3, 2.75f, 2.5f, 2, 2, 2}, {}},
    {HMGV, 4, {45, 30, 20, 15, 15, 15, 15}, {}},
    {IFV, 2, {125, 95, 65, 45, 25, 25, 25}, {70, 55, 35, 55, 35, 35, 35}},
    {MBT, 1, {325, 205, 165, 105, 95, 95, 95}, {180, 150, 135, 120, 110, 110, 110}},
};
}

/// Spawns the bunkers and the garrisons of the flags. From then on, both sides get new units.
void Overlord::StartArmies()
{
    static_assert(std::size(Productions) == ProductionCount);    // the size of `m_AliveUnits`
    for (const auto& spawnPoint : m_BunkerSpawnPoints)
        CreateEnemyBunker(spawnPoint->Position());
    SpawnStartingUnits();
    for (const auto team : {UnitTeam::Ally, UnitTeam::Enemy}) {
        for (size_t production = 0; production < ProductionCount; ++production)
            Start(CoSpawnUnits(team, production));
    }
}

/// Runs one of the `Productions` for one side. Spawns a unit at each interval. If `MaxAlive` of them are alive, first waits until one dies.
Routine Overlord::CoSpawnUnits(UnitTeam team, size_t production)
{
    const auto& design = Productions[production];
    int& alive = m_AliveUnits[IndexOf(team)][production];
    const float initialDelay = ByDifficulty(design.InitialDelay);
    if (initialDelay > 0)
        co_await Seconds(initialDelay);
    while (!IsCleared()) {    // a defeat doesn't stop the battle
        if (alive >= design.MaxAlive) {
            co_await NextFrame();
            continue;
        }
        const Vec2 position = GetSpawnPosition(team);
        if (design.Vehicle)
            CountWhileAlive(alive, SpawnVehicle(team, *design.Vehicle, position), *this);
        else
            CountWhileAlive(alive, FieldUnits::SpawnSoldier(team, position, Random::Pick(SoldierWeapons), Hat_TacticalHelmet), *this);
        co_await Seconds(ByDifficulty(design.Interval));
    }
}

/// While all allies are still on the beach, enemies spawn at a fixed position farther inland. Later, they spawn ahead of the foremost ally,
/// as in the other modes with flags.
Vec2 Overlord::GetEnemySpawnPosition() const
{
    const auto ally = GetFurthestAlly();
    const Vec2 beachEnd = m_EnemyMinimumSpawnPoint->Position();
    if (ally && ally->Object().Position().x < beachEnd.x)
        return beachEnd + Vec2{BeachSpawnDistance, 0};
    return CaptureMode::GetEnemySpawnPosition();
}

void Overlord::Equip(UnitSpawnData& unit, FieldUnit gunner) const
{
    FieldUnits::EquipGunner(unit, gunner, {.MGGunnerWeapon = Weapon_Ameli, .Hat = Hat_TacticalHelmet});
    unit.WearsHatAtChristmas = false;
}

void Overlord::CreateEnemyBunker(Vec2 position)
{
    auto& bunker = SpawnVehicle(UnitTeam::Enemy, Bunker, position);
    bunker.CurrentWeapon()->ResetFireLock();    // so that it can fire immediately
}
}
