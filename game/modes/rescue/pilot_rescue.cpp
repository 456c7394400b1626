#include "game/modes/rescue/pilot_rescue.h"

#include "game/ai/humanoid_stationary_character_controller.h"
#include "game/ai/vehicle_base.h"
#include "game/kinds/items.h"
#include "game/kinds/modes.h"
#include "game/modes/framework/difficulty_factors.h"
#include "game/modes/framework/unit_spawning.h"
#include "game/weapons/weapon_base.h"

namespace Korvane {
namespace {
using enum Equipment;

constexpr float GunnerToughness = 1000;    // health and armor
constexpr float TechnicalHealth = 1200, TechnicalAttackDistance = 8;
constexpr float TechnicalSpeed = 0.3f;    // 1 is 10 units a second
constexpr Bounty MGGunnerBounty{.Message = GotScoreType::KilledMGGunner, .Score = 25, .Cash = 2.5f, .EXP = 5};
constexpr Bounty ATGunnerBounty{.Message = GotScoreType::KilledATGunner, .Score = 50, .Cash = 2.5f, .EXP = 5};
constexpr Bounty TechnicalBounty{.Message = GotScoreType::KilledTechnical, .Score = 25, .Cash = 7.5f, .EXP = 15};

// Each of `m_NextPhaseTriggers` starts the next phase when the players reach it. A weapon that is listed twice is chosen twice as often.
const GameDifficultyPhase Phases[] = {
    {.weapons = {Weapon_Glock17, Weapon_Glock17, Weapon_AKS74U, Weapon_VZ61}, .enemyHP = 100, .enemySpeed = 0.2f, .respawnTime = 1.5f},
    {.weapons = {Weapon_Glock17, Weapon_AKS74U, Weapon_AK47, Weapon_VZ61}, .enemyHP = 150, .enemySpeed = 0.225f, .respawnTime = 1.5f},
    {.weapons = {Weapon_Glock17, Weapon_AK47, Weapon_AK47, Weapon_AKS74U, Weapon_RPK},
     .enemyHP = 200,
     .enemySpeed = 0.275f,
     .respawnTime = 1.5f},
    {.weapons = {Weapon_Glock17, Weapon_AK47, Weapon_AK47, Weapon_AKS74U, Weapon_AKS74U, Weapon_G3, Weapon_RPK},
     .enemyHP = 250,
     .enemySpeed = 0.3f,
     .respawnTime = 1.5f},
};

const RescueDesign Design{
    .Phases = Phases,
    .RiflemanToughness = 175,
    .MachineGunnerToughness = 850,
    .SniperToughness = 125,
    .PilotHealth = 4000,
    .HoldTimes = {45, 60, 85, 90, 100, 120, 150},
    .ReinforcementTimes = {60, 80, 100, 120, 140, 160, 320},
    .FinalAssaultReinforcementTimes = {10, 12, 15, 20, 25, 30, 60},
    .FinalAssaultCyclesPerSpecialEnemy = {30, 20, 15, 12, 9, 8, 8},
    .FinalAssaultCycleSeconds = 1,
    .CyclesPerSpecialEnemy = 0,
};
}

PilotRescue::PilotRescue() : RescueMission(GameMode::PilotRescue, Design) {}

void PilotRescue::SpawnStationaryUnits()
{
    for (const auto& spawnPoint : m_MGGunnerSpawnPoints)
        SpawnStationaryEnemy(UnitType::StationaryMG, spawnPoint->Position());
    for (const auto& spawnPoint : m_ATGunnerSpawnPoints)
        SpawnStationaryEnemy(UnitType::StationaryAT, spawnPoint->Position());
}

/// Spawns a gunner who never leaves `position`, with a machine gun (`StationaryMG`) or a rocket launcher (`StationaryAT`).
void PilotRescue::SpawnStationaryEnemy(UnitType unitType, Vec2 position)
{
    const bool isMachineGunner = unitType == UnitType::StationaryMG;
    auto unit = Units::Gunner(UnitTeam::Enemy, position, Scaled::ToughnessTimesPlayers(GunnerToughness),
                              Scaled::AttackDistance(m_StationaryEnemyAttackRange));
    unit.Weapon = isMachineGunner ? Weapon_RPK : Weapon_RPG7;
    unit.SetGear(None, None);
    auto& gunner = Units::SpawnGunner(unit);
    if (isMachineGunner)
        gunner.CurrentWeapon()->m_PenetrationCount = 0;    // its bullets stop at the first target
    RewardWhenDead(gunner, isMachineGunner ? MGGunnerBounty : ATGunnerBounty);
}

/// Spawns a technical, which is an armed pickup truck.
void PilotRescue::SpawnSpecialEnemy(Vec2 position)
{
    const auto unit = Units::Vehicle(UnitTeam::Enemy, "Technical", position, Scaled::ToughnessTimesPlayers(TechnicalHealth),
                                     Scaled::AttackDistance(TechnicalAttackDistance), Scaled::VehicleSpeed(TechnicalSpeed));
    RewardWhenDead(Units::SpawnVehicle(unit), TechnicalBounty);
}
}
