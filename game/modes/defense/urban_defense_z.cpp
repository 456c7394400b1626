#include "game/modes/defense/urban_defense_z.h"

#include "engine/core/random.h"
#include "engine/motion/animator.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/ai/humanoid_stationary_character_controller.h"
#include "game/characters/timed_recovery.h"
#include "game/frame/by_difficulty.h"
#include "game/frame/game_settings.h"
#include "game/frame/global_data.h"
#include "game/kinds/items.h"
#include "game/kinds/modes.h"
#include "game/kinds/unit_color.h"
#include "game/modes/framework/difficulty_factors.h"
#include "game/modes/framework/unit_spawning.h"
#include "game/scenery/aircraft.h"

namespace Korvane {
namespace {
constexpr int SpawnCounts[] = {40, 50, 60, 70};    // ordinary zombies in a wave of each phase; each earlier wave of the match adds 2
constexpr WavePlan Plan{.CounterSeconds = 10, .Phases = std::size(SpawnCounts), .WavesPerPhase = {1, 1, 2, 2, 3, 3, 3}};
constexpr float SpawnInterval = 1.75f;    // seconds

// One value for each difficulty, from `Easy` to `HellsHighway`.
constexpr float GiantsPerZombie[] = {0.1f, 0.15f, 0.2f, 0.25f, 0.3f, 0.4f, 0.5f};
constexpr float BossHealth[] = {2500, 3750, 5000, 6250, 7500, 8750, 10000};    // multiplied by the number of players
constexpr Equipment GunnerWeapons[] = {Equipment::Weapon_MK18,    Equipment::Weapon_M4A1,  Equipment::Weapon_M16A4,
                                       Equipment::Weapon_M249,    Equipment::Weapon_AR249, Equipment::Weapon_FNEvolys,
                                       Equipment::Weapon_FNEvolys};

constexpr Bounty GiantBounty{.Message = GotScoreType::KilledGiant, .Score = 25, .Cash = 1.25f, .EXP = 5};
constexpr Bounty BossBounty{.Message = GotScoreType::KilledBoss, .Score = 100, .Cash = 2.5f, .EXP = 10};

struct Design {
    float Health, Speed, Scale, Damage;
    Color Tint;
    int MaxAlive;
    Bounty KillBounty;
};
// In the order of `UrbanDefenseZ::Kind`. The health of bosses is in `BossHealth`.
constexpr Design Designs[] = {
    {200, 0.375f, 1, 40, UnitColor::EnemyZombieColor, 10, PlainKill},
    {500, 0.35f, 1.25f, 80, UnitColor::EnemyEnhancedZombieColor, 8, GiantBounty},
    {0, 0.35f, 2, 80, UnitColor::EnemyGiantZombieColor, 2, BossBounty},
};

constexpr float GunnerHealth = 500, GunnerAttackDistance = 17;
constexpr float GunnerHealingPerSecond = 10;
constexpr float HelicopterDelay = 3, LandingSeconds = 2;
}

UrbanDefenseZ::UrbanDefenseZ() : WaveModeBase(GameMode::UrbanDefenseZ, Plan) { m_ResupplyCabinetReuseTime = 60; }

void UrbanDefenseZ::OnAwake()
{
    WaveModeBase::OnAwake();
    Receive("SpawnReinforcementHelo", &UrbanDefenseZ::SpawnReinforcementHelo, From::Master);
}

void UrbanDefenseZ::OnGameStart()
{
    WaveModeBase::OnGameStart();
    if (!IsMaster())
        return;
    m_AllyMachineGunners.resize(m_AllyMachineGunnersSpawnPoints.size());
    for (size_t post = 0; post < m_AllyMachineGunners.size(); ++post)
        SpawnAllyMachineGunner(post);
}

// The waves, on the master.

/// Returns how many zombies of this kind come in the current wave.
int UrbanDefenseZ::GetSpawnCount(Kind kind) const
{
    const int basicCount = SpawnCounts[PhaseIndex()];
    if (kind == Ordinary) {
        const int earlierWaves = Wave() - 1;
        return basicCount + 2 * earlierWaves;
    }
    if (kind == Giant)
        return static_cast<int>(ByDifficulty(GiantsPerZombie) * static_cast<float>(basicCount)) + Wave();
    // `Boss`: they only come in the last wave of each phase.
    const bool isLastWaveOfPhase = Wave() % ByDifficulty(Plan.WavesPerPhase) == 0;
    return isLastWaveOfPhase ? 2 * (PhaseIndex() + 1) : 0;
}

/// Starts to spawn the zombies of the current wave. Those of each kind come in pairs: one on the left and one on the right.
void UrbanDefenseZ::SpawnWave()
{
    for (const auto kind : {Ordinary, Giant, Boss}) {
        const SpawnPlan plan{.Count = GetSpawnCount(kind),
                             .MaxAlive = Designs[kind].MaxAlive,
                             .Interval = Scaled::RespawnTime(SpawnInterval),
                             .CountPerInterval = 2};
        SpawnOverTime(plan, [this, kind, isLeft = false]() mutable -> BaseCharacterController& {
            isLeft = !isLeft;
            const auto& spawnPoint = isLeft ? m_LeftEnemySpawnPoint : m_RightEnemySpawnPoint;
            return SpawnZombie(kind, spawnPoint->Position());
        });
    }
}

float UrbanDefenseZ::GetHealth(Kind kind) const
{
    if (kind == Boss)
        return ByDifficulty(BossHealth) * static_cast<float>(PlayerCount());
    return Scaled::ToughnessTimesPlayers(Designs[kind].Health);
}

BaseCharacterController& UrbanDefenseZ::SpawnZombie(Kind kind, Vec2 position)
{
    const auto& design = Designs[kind];
    auto unit = Units::Zombie(position);
    unit.Health = GetHealth(kind);
    unit.MoveSpeed = Scaled::Speed(design.Speed);
    unit.PredelayTimeToAttack = Scaled::PredelayTime(GameSettings::AIPredelayTimeToAttack);
    unit.UnitColor = design.Tint;
    unit.UnitScale = design.Scale;
    unit.Damage = design.Damage;
    unit.DropsPresentsAtChristmas = kind != Giant;
    unit.RunsToFarTargets = true;
    if (kind != Giant) {                                       // giants are never possessed
        const bool isTougherIfPossessed = kind == Ordinary;    // a possessed `Boss` only gets faster
        Units::MaybePossessAtHalloween(unit, isTougherIfPossessed);
    }
    auto& zombie = Units::SpawnHumanoid(unit);
    RewardWhenDead(zombie, design.KillBounty);
    return zombie;
}

/// Spawns an allied gunner at the spawn point with the index `post`.
void UrbanDefenseZ::SpawnAllyMachineGunner(size_t post)
{
    const Vec2 position = m_AllyMachineGunnersSpawnPoints[post]->Position();
    auto unit = Units::Gunner(UnitTeam::Ally, position, GunnerHealth, Scaled::AttackDistance(GunnerAttackDistance));
    unit.Weapon = ByDifficulty(GunnerWeapons);
    unit.SetGear(Equipment::Hat_MilitaryHelmet, Equipment::Back_MilitaryBackpack);
    auto& gunner = Units::SpawnGunner(unit);
    gunner.Object().GetOrAdd<AutoHeal>()->m_Amount = GunnerHealingPerSecond;
    m_AllyMachineGunners[post] = gunner.Health();    // the list contains only the health, which shows whether the gunner is alive
}

/// Sends a helicopter with a new gunner to each post whose gunner has died. Only has an effect on the master; on other machines, the list
/// of gunners is empty.
void UrbanDefenseZ::OnPreparation()
{
    for (size_t post = 0; post < m_AllyMachineGunners.size(); ++post) {
        const auto& gunnerHealth = m_AllyMachineGunners[post];
        const bool isGunnerAlive = gunnerHealth && gunnerHealth->Alive();
        if (isGunnerAlive)
            continue;
        const float extraDelay = Random::Float(0.25f, 1) * static_cast<float>(post);    // so that not all helicopters come at once
        Send("SpawnReinforcementHelo", To::All, static_cast<int>(post), HelicopterDelay + extraDelay);
    }
}

void UrbanDefenseZ::SpawnReinforcementHelo(int post, float delay)
{
    if (post >= 0 && post < std::ssize(m_MachineGunnerDeployHelicopters))
        Start(CoSpawnReinforcementHelo(static_cast<size_t>(post), delay));
}

/// Shows how the helicopter lands and leaves. Runs on all machines, but only the master spawns the gunner who gets out.
Routine UrbanDefenseZ::CoSpawnReinforcementHelo(size_t post, float delay)
{
    const auto& helicopter = m_MachineGunnerDeployHelicopters[post];
    co_await Seconds(delay);
    const auto& landingPoint = *helicopter->Object().Parent();    // the level contains each helicopter as a child of its landing point
    co_await Aircraft::CoLand(helicopter, landingPoint.Position(), LandingSeconds);
    if (IsMaster())
        SpawnAllyMachineGunner(post);
    co_await Aircraft::CoLeave(helicopter);
}
}
