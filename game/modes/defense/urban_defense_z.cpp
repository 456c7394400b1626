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
constexpr int SpawnCounts[] = {40, 50, 60, 70};    // of each phase
constexpr WavePlan Plan{.CounterSeconds = 10, .Phases = std::size(SpawnCounts), .WavesPerPhase = {1, 1, 2, 2, 3, 3, 3}};
constexpr float RespawnTime = 1.75f;    // seconds

// From `Easy` to `HellsHighway`.
constexpr float GiantShare[] = {0.1f, 0.15f, 0.2f, 0.25f, 0.3f, 0.4f, 0.5f};
constexpr float BossHealth[] = {2500, 3750, 5000, 6250, 7500, 8750, 10000};
constexpr Equipment GunnerWeapons[] = {Equipment::Weapon_MK18,    Equipment::Weapon_M4A1,  Equipment::Weapon_M16A4,
                                       Equipment::Weapon_M249,    Equipment::Weapon_AR249, Equipment::Weapon_FNEvolys,
                                       Equipment::Weapon_FNEvolys};

struct Design {
    float Health, Speed, Scale, Damage;
    Color Tint;
    int MostAlive;
    Bounty Brings;
};
constexpr Design Designs[] = {
    {200, 0.375f, 1, 40, UnitColor::EnemyZombieColor, 10, PlainKill},
    {500, 0.35f, 1.25f, 80, UnitColor::EnemyEnhancedZombieColor, 8, {GotScoreType::KilledGiant, 25, 1.25f, 5}},
    {0, 0.35f, 2, 80, UnitColor::EnemyGiantZombieColor, 2, {GotScoreType::KilledBoss, 100, 2.5f, 10}},
};

constexpr float GunnerHealth = 500, GunnerReach = 17;
constexpr float HelicopterSeconds = 3, LandingSeconds = 2;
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

/// One from each street.
void UrbanDefenseZ::SendWave()
{
    const bool isLastOfPhase = Wave() % ByDifficulty(Plan.WavesPerPhase) == 0;
    const int spawnCount = SpawnCounts[Phase()];
    const int counts[KindCount] = {spawnCount + 2 * Wave() - 2,
                                   static_cast<int>(ByDifficulty(GiantShare) * static_cast<float>(spawnCount)) + Wave(),
                                   isLastOfPhase ? 2 * Phase() + 2 : 0};
    for (const auto kind : {Ordinary, Giant, Boss}) {
        SendColumn({counts[kind], Designs[kind].MostAlive, Scaled::RespawnTime(RespawnTime), 2},
                   [this, kind, isLeft = false]() mutable -> BaseCharacterController& {
                       isLeft = !isLeft;
                       return SpawnZombie(kind, (isLeft ? m_LeftEnemySpawnPoint : m_RightEnemySpawnPoint)->Position());
                   });
    }
}

float UrbanDefenseZ::GetHealth(Kind kind) const
{
    if (kind == Boss)
        return ByDifficulty(BossHealth) * static_cast<float>(Players());
    return Scaled::BossToughness(Designs[kind].Health);
}

BaseCharacterController& UrbanDefenseZ::SpawnZombie(Kind kind, Vec2 place)
{
    const auto& design = Designs[kind];
    auto unit = Units::Zombie(place);
    unit.Health = GetHealth(kind);
    unit.MoveSpeed = Scaled::Speed(design.Speed);
    unit.PredelayTimeToAttack = Scaled::PredelayTime(GameSettings::AIPredelayTimeToAttack);
    unit.UnitColor = design.Tint;
    unit.UnitScale = design.Scale;
    unit.Damage = design.Damage;
    unit.BringsGifts = kind != Giant;
    if (kind != Giant)
        Units::MaybePossess(unit, kind == Ordinary);
    unit.HurriesFromAfar = true;
    auto& zombie = Units::SpawnSoldier(unit);
    Reward(zombie, design.Brings);
    return zombie;
}

// The gunners.

void UrbanDefenseZ::SpawnAllyMachineGunner(size_t post)
{
    auto unit =
        Units::Gunner(UnitTeam::Ally, m_AllyMachineGunnersSpawnPoints[post]->Position(), GunnerHealth, Scaled::AttackDistance(GunnerReach));
    unit.Weapon = ByDifficulty(GunnerWeapons);
    unit.Wear(Equipment::Hat_MilitaryHelmet, Equipment::Back_MilitaryBackpack);
    auto& gunner = Units::SpawnGunner(unit);
    gunner.Object().GetOrAdd<AutoHeal>()->m_Amount = 10;
    m_AllyMachineGunners[post] = gunner.Health();
}

/// Who fell is replaced, one after the other.
void UrbanDefenseZ::OnPreparation()
{
    for (size_t post = 0; post < m_AllyMachineGunners.size(); ++post) {
        if (!m_AllyMachineGunners[post] || m_AllyMachineGunners[post]->Dead())
            Send("SpawnReinforcementHelo", To::All, static_cast<int>(post),
                 HelicopterSeconds + Random::Float(0.25f, 1) * static_cast<float>(post));
    }
}

void UrbanDefenseZ::SpawnReinforcementHelo(int post, float seconds)
{
    if (post >= 0 && post < std::ssize(m_MachineGunnerDeployHelicopters))
        Start(CoSpawnReinforcementHelo(static_cast<size_t>(post), seconds));
}

/// `seconds`: until it comes, the same for all, so that everybody sees the gunner get out of it.
Routine UrbanDefenseZ::CoSpawnReinforcementHelo(size_t post, float seconds)
{
    const auto& helicopter = m_MachineGunnerDeployHelicopters[post];
    co_await Seconds(seconds);
    co_await Aircraft::CoLand(helicopter, helicopter->Object().Parent()->Position(), LandingSeconds);
    if (IsMaster())
        SpawnAllyMachineGunner(post);
    co_await Aircraft::CoLeave(helicopter);
}
}
