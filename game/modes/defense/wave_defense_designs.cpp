// The enemies of `WaveDefense`: soldiers with armed cars as bosses, or zombies with giants as bosses.

#include "engine/core/random.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/ai/vehicle_base.h"
#include "game/kinds/items.h"
#include "game/kinds/modes.h"
#include "game/modes/defense/wave_defense.h"
#include "game/modes/framework/difficulty_factors.h"
#include "game/modes/framework/unit_spawning.h"

namespace Korvane {
namespace {
using enum Equipment;

constexpr float ToughnessPerWave = 7.5f;    // for each earlier wave, added to the enemies' health, and to the armor of soldiers
constexpr float TechnicalHealth = 800, TechnicalHealthPerWave = 20, TechnicalAttackDistance = 8, TechnicalSpeed = 0.2f;
constexpr float GiantHealth = 1000, GiantHealthPerWave = 30;
constexpr float GiantSpeed = 0.315f;    // the same on all difficulties

const std::vector<GameDifficultyPhase> SoldierPhases = {
    {.weapons = {Weapon_Glock17, Weapon_Beretta92, Weapon_M45A1},
     .spawnCount = 20,
     .enemyHP = 100,
     .enemyAP = 0,
     .enemySpeed = 0.2f,
     .respawnTime = 3,
     .maxSpawn = 10},
    {.weapons = {Weapon_Glock17, Weapon_Beretta92, Weapon_M45A1, Weapon_MP5, Weapon_MPX, Weapon_AKS74U, Weapon_SuperShorty},
     .spawnCount = 25,
     .enemyHP = 100,
     .enemyAP = 25,
     .enemySpeed = 0.225f,
     .respawnTime = 2.5f,
     .maxSpawn = 12},
    {.weapons = {Weapon_M45A1, Weapon_USP, Weapon_MP412, Weapon_MP7, Weapon_MPX, Weapon_AKS74U, Weapon_MK18, Weapon_SuperShorty,
                 Weapon_Spas12, Weapon_Ultimax, Weapon_Mini14},
     .spawnCount = 30,
     .enemyHP = 100,
     .enemyAP = 50,
     .enemySpeed = 0.25f,
     .respawnTime = 2,
     .maxSpawn = 15},
    {.weapons = {Weapon_DesertEagle, Weapon_USP, Weapon_MP412, Weapon_ColtPython, Weapon_MP7, Weapon_P90, Weapon_UMP9, Weapon_MK18,
                 Weapon_G3, Weapon_AK47, Weapon_ArmselStriker, Weapon_Spas12, Weapon_Ultimax, Weapon_M249, Weapon_RFB},
     .spawnCount = 30,
     .enemyHP = 100,
     .enemyAP = 75,
     .enemySpeed = 0.275f,
     .respawnTime = 1.75f,
     .maxSpawn = 18},
    {.weapons = {Weapon_DesertEagle, Weapon_PX4, Weapon_MP412, Weapon_RagingBull, Weapon_M500, Weapon_UMP9, Weapon_Vityaz, Weapon_AK74,
                 Weapon_HK416, Weapon_FNC, Weapon_Spas15, Weapon_USAS12, Weapon_AA12, Weapon_M249},
     .spawnCount = 30,
     .enemyHP = 100,
     .enemyAP = 100,
     .enemySpeed = 0.3f,
     .respawnTime = 1.5f,
     .maxSpawn = 20},
};

const std::vector<GameDifficultyPhase> ZombiePhases = {
    {.spawnCount = 20, .enemyHP = 150, .enemySpeed = 0.2f, .respawnTime = 2, .maxSpawn = 10},
    {.spawnCount = 25, .enemyHP = 175, .enemySpeed = 0.225f, .respawnTime = 1.8f, .maxSpawn = 12},
    {.spawnCount = 30, .enemyHP = 200, .enemySpeed = 0.25f, .respawnTime = 1.6f, .maxSpawn = 15},
    {.spawnCount = 40, .enemyHP = 250, .enemySpeed = 0.275f, .respawnTime = 1.4f, .maxSpawn = 18},
    {.spawnCount = 50, .enemyHP = 300, .enemySpeed = 0.3f, .respawnTime = 1.2f, .maxSpawn = 20},
};

/// Spawns an ordinary enemy. Each of the `earlierWaves` of the match has made the enemies tougher.
BaseCharacterController& SpawnSoldier(Vec2 position, const GameDifficultyPhase& phase, float earlierWaves)
{
    auto unit = Units::Soldier(UnitTeam::Enemy, position);
    unit.Health = Scaled::TeamToughness(phase.enemyHP + ToughnessPerWave * earlierWaves);
    unit.Armor = Scaled::TeamToughness(phase.enemyAP + ToughnessPerWave * earlierWaves);
    unit.MoveSpeed = Scaled::Speed(phase.enemySpeed);
    unit.Weapon = Random::Pick(phase.weapons);
    Units::MaybePossessAtHalloween(unit);
    return Units::SpawnHumanoid(unit);
}

BaseCharacterController& SpawnTechnical(Vec2 position, float earlierWaves)
{
    const float health = Scaled::ToughnessTimesPlayers(TechnicalHealth + TechnicalHealthPerWave * earlierWaves);
    const float attackDistance = Scaled::AttackDistance(TechnicalAttackDistance);
    const float speed = Scaled::VehicleSpeed(TechnicalSpeed);
    return Units::SpawnVehicle(Units::Vehicle(UnitTeam::Enemy, "Technical", position, health, attackDistance, speed));
}

BaseCharacterController& SpawnZombie(Vec2 position, const GameDifficultyPhase& phase, float earlierWaves)
{
    auto unit = Units::Zombie(position);
    unit.Health = Scaled::TeamToughness(phase.enemyHP + ToughnessPerWave * earlierWaves);
    unit.MoveSpeed = Scaled::Speed(phase.enemySpeed);
    Units::MaybePossessAtHalloween(unit);
    return Units::SpawnHumanoid(unit);
}

BaseCharacterController& SpawnGiant(Vec2 position, float earlierWaves)
{
    const float health = Scaled::ToughnessTimesPlayers(GiantHealth + GiantHealthPerWave * earlierWaves);
    return Units::SpawnHumanoid(Units::GiantZombie(position, health, GiantSpeed));
}
}

const WaveDefense::Setup WaveDefense::Soldiers{
    .Mode = GameMode::WaveDefense,
    .PrepareMusic = "WaveDefensePrepareMusic",
    .BattleMusic = "WaveDefenseFightMusic",
    .KilledBossMessage = GotScoreType::KilledTechnical,
    .SentryGunHealth = 600,
    .SentryGunDamage = 20,
    .SentryGunUpgradeHealth = 200,
    .SentryGunUpgradeDamage = 10,
    .BarricadeHealth = 1600,
    .BarricadeUpgradeHealth = 800,
    .Phases = SoldierPhases,
    .SpawnEnemy = SpawnSoldier,
    .SpawnBoss = SpawnTechnical,
};

const WaveDefense::Setup WaveDefense::Zombies{
    .Mode = GameMode::WaveDefenseZ,
    .PrepareMusic = "WaveDefensePrepareMusic",
    .BattleMusic = "ZombieBattleMusics",
    .KilledBossMessage = GotScoreType::KilledGiant,
    .SentryGunHealth = 300,
    .SentryGunDamage = 10,
    .SentryGunUpgradeHealth = 100,
    .SentryGunUpgradeDamage = 5,
    .BarricadeHealth = 800,
    .BarricadeUpgradeHealth = 400,
    .Phases = ZombiePhases,
    .SpawnEnemy = SpawnZombie,
    .SpawnBoss = SpawnGiant,
};
}
