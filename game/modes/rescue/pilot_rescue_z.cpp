#include "game/modes/rescue/pilot_rescue_z.h"

#include "game/ai/humanoid_character_controller.h"
#include "game/frame/game_settings.h"
#include "game/kinds/modes.h"
#include "game/modes/framework/difficulty_factors.h"
#include "game/modes/framework/unit_spawning.h"

namespace Korvane {
namespace {
constexpr float GiantHealth = 2000;
constexpr float GiantSpeed = 0.35f;    // 1 is 10 units a second
// After the extraction aircraft has landed, giants get this much more health for each enemy that was spawned since.
constexpr float GiantHealthBonusStep = 10;
constexpr Bounty GiantBounty{.Message = GotScoreType::KilledGiant, .Score = 25, .Cash = 1.25f, .EXP = 5};

// Each of `m_NextPhaseTriggers` starts the next phase when the players reach it.
const GameDifficultyPhase Phases[] = {
    {.enemyHP = 200, .enemySpeed = 0.25f, .respawnTime = 1},
    {.enemyHP = 225, .enemySpeed = 0.275f, .respawnTime = 0.9f},
    {.enemyHP = 250, .enemySpeed = 0.3f, .respawnTime = 0.8f},
    {.enemyHP = 275, .enemySpeed = 0.3f, .respawnTime = 0.7f},
};

const RescueDesign Design{
    .Phases = Phases,
    .RiflemanToughness = 125,
    .MachineGunnerToughness = 425,
    .SniperToughness = 75,
    .PilotHealth = 2000,
    .HoldTimes = {45, 60, 85, 90, 100, 120, 160},
    .ReinforcementTimes = {60, 80, 100, 120, 140, 160, 200},
    .FinalAssaultReinforcementTimes = {10, 12, 15, 20, 25, 30, 40},
    .FinalAssaultCyclesPerSpecialEnemy = {30, 20, 15, 12, 9, 8, 7},
    .FinalAssaultCycleSeconds = 0.75f,
    .CyclesPerSpecialEnemy = 10,
};
}

PilotRescueZ::PilotRescueZ() : RescueMission(GameMode::PilotRescueZ, Design) {}

void PilotRescueZ::SpawnStationaryUnits()
{
    for (const auto& spawnPoint : m_GiantZombieSpawnPoints)
        SpawnSpecialEnemy(spawnPoint->Position());
}

/// Spawns a giant zombie.
void PilotRescueZ::SpawnSpecialEnemy(Vec2 position)
{
    const float healthBonus = NextHealthBonus(GiantHealthBonusStep);    // 0 until the aircraft has landed, then larger for each enemy
    const float health = Scaled::ToughnessTimesPlayers(GiantHealth) + healthBonus;
    auto unit = Units::GiantZombie(position, health, GetEnemySpeed(GiantSpeed));
    unit.PredelayTimeToAttack = Scaled::PredelayTime(GameSettings::AIPredelayTimeToAttack);
    unit.RunsToFarTargets = true;
    auto& giant = Units::SpawnHumanoid(unit);
    RewardWhenDead(giant, GiantBounty);
}
}
