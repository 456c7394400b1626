#include "game/modes/defense/urban_defense_z.h"

#include "engine/core/random.h"
#include "engine/motion/animator.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/ai/humanoid_stationary_character_controller.h"
#include "game/battle/in_game_ui_manager.h"
#include "game/characters/timed_recovery.h"
#include "game/frame/game_settings.h"
#include "game/frame/global_data.h"
#include "game/kinds/unit_color.h"
#include "game/modes/framework/by_difficulty.h"
#include "game/modes/framework/difficulty_factors.h"
#include "game/modes/framework/unit_spawning.h"
#include "game/scenery/aircraft.h"

namespace Korvane {
namespace {
constexpr float FirstWaveSeconds = 5;
constexpr int CounterSeconds = 10;
constexpr int SpawnCounts[] = {40, 50, 60, 70};    // of each phase
constexpr int Phases = std::size(SpawnCounts);
constexpr float RespawnTime = 1.75f;    // seconds

// From `Easy` to `HellsHighway`.
constexpr int WavesPerPhase[] = {1, 1, 2, 2, 3, 3, 3};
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

UrbanDefenseZ::UrbanDefenseZ() : WaveModeBase(Korvane::GameMode::UrbanDefenseZ, CounterSeconds) { m_ResupplyCabinetReuseTime = 60; }

int UrbanDefenseZ::GetWavesLeft() const { return Phases * ByDifficulty(WavesPerPhase) - Wave(); }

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
    Start(CoRunWaves());
}

// The waves, on the master.

Routine UrbanDefenseZ::CoRunWaves()
{
    co_await Seconds(FirstWaveSeconds);
    const int wavesPerPhase = ByDifficulty(WavesPerPhase);
    while (GetWavesLeft() > 0) {
        co_await CoAnnounceWave();
        const int phase = (Wave() - 1) / wavesPerPhase;
        const bool isLastOfPhase = Wave() % wavesPerPhase == 0;
        const int spawnCount = SpawnCounts[phase];
        const int counts[KindCount] = {spawnCount + 2 * Wave() - 2,
                                       static_cast<int>(ByDifficulty(GiantShare) * static_cast<float>(spawnCount)) + Wave(),
                                       isLastOfPhase ? 2 * phase + 2 : 0};
        m_RemainKillForClear = counts[Ordinary] + counts[Giant] + counts[Boss];
        for (const auto kind : {Ordinary, Giant, Boss})
            Start(CoSpawn(kind, counts[kind], Scaled::RespawnTime(RespawnTime)));
        co_await Until([this] { return m_RemainKillForClear < 1; });
        if (GetWavesLeft() > 0)
            co_await CoFinishWave();
    }
    InGameUIManager::Instance().SetObjectiveText(ObjectiveTextType::HoldWave, 0);
    GameClear();
}

/// One from each street, as long as there is room for both.
Routine UrbanDefenseZ::CoSpawn(Kind kind, int count, float pause)
{
    while (count > 0) {
        if (m_Alive[kind] < Designs[kind].MostAlive) {
            for (const auto& place : {m_LeftEnemySpawnPoint, m_RightEnemySpawnPoint}) {
                if (count-- > 0)
                    SpawnZombie(kind, place->Position());
            }
        }
        co_await Seconds(pause);
    }
}

float UrbanDefenseZ::GetHealth(Kind kind) const
{
    if (kind == Boss)
        return ByDifficulty(BossHealth) * static_cast<float>(std::max(RoomClient::Main().PlayerCount(), 1));
    return Scaled::BossToughness(Designs[kind].Health);
}

void UrbanDefenseZ::SpawnZombie(Kind kind, Vec2 place)
{
    const auto& design = Designs[kind];
    auto unit = Units::Zombie(place);
    unit.Health = GetHealth(kind);
    unit.MoveSpeed = Scaled::Speed(design.Speed);
    unit.PredelayTimeToAttack = Scaled::PredelayTime(GameSettings::AIPredelayTimeToAttack);
    unit.UnitColor = design.Tint;
    unit.UnitScale = design.Scale;
    unit.BringsGifts = kind != Giant;
    if (kind != Giant)
        Units::MaybePossess(unit, kind == Ordinary);
    unit.HurriesFromAfar = true;
    auto& zombie = Units::SpawnSoldier(unit);
    zombie.CurrentWeapon()->m_Damage = design.Damage;
    CountWhileAlive(m_Alive[kind], zombie, *this);
    Reward(zombie, design.Brings);
    WhenDead(zombie, *this, [this] { --m_RemainKillForClear; });
}

// The gunners.

void UrbanDefenseZ::SpawnAllyMachineGunner(size_t post)
{
    auto unit = Units::Usual(UnitTeam::Ally, m_AllyMachineGunnersSpawnPoints[post]->Position());
    unit.Health = unit.Armor = GunnerHealth;
    unit.AttackDistance = Scaled::AttackDistance(GunnerReach);
    unit.Weapon = ByDifficulty(GunnerWeapons);
    unit.Wear(Equipment::Hat_MilitaryHelmet, Equipment::Back_MilitaryBackpack);
    auto& gunner = Units::SpawnGunner(unit);
    const auto known = gunner.Get<AutoHeal>();
    const auto cure = known ? known : gunner.Object().Add<AutoHeal>();
    cure->m_Amount = 10;
    m_AllyMachineGunners[post] = gunner.Health();
}

/// Who fell is replaced, one after the other.
void UrbanDefenseZ::OnPreparation()
{
    for (size_t post = 0; post < m_AllyMachineGunners.size(); ++post) {
        if (!m_AllyMachineGunners[post] || m_AllyMachineGunners[post]->Dead())
            Send("SpawnReinforcementHelo", To::All, static_cast<int>(post));
    }
}

void UrbanDefenseZ::SpawnReinforcementHelo(int post)
{
    if (post >= 0 && post < std::ssize(m_MachineGunnerDeployHelicopters))
        Start(CoSpawnReinforcementHelo(static_cast<size_t>(post)));
}

Routine UrbanDefenseZ::CoSpawnReinforcementHelo(size_t post)
{
    const auto& helicopter = m_MachineGunnerDeployHelicopters[post];
    co_await Seconds(HelicopterSeconds + Random::Float(0.25f, 1) * static_cast<float>(post));
    co_await Aircraft::CoLand(helicopter, helicopter->Object().Parent()->Position(), LandingSeconds);
    if (IsMaster())
        SpawnAllyMachineGunner(post);
    co_await Aircraft::CoLeave(helicopter);
}
}
