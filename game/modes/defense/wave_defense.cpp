#include "game/modes/defense/wave_defense.h"

#include "engine/core/text_format.h"
#include "engine/interface/label.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/frame/audio_manager.h"
#include "game/frame/by_difficulty.h"
#include "game/kinds/items.h"
#include "game/modes/framework/difficulty_factors.h"
#include "game/modes/framework/unit_spawning.h"
#include "game/player/player_controller.h"
#include "game/weapons/weapon_base.h"

namespace Korvane {
namespace {
constexpr int CounterSeconds = 5;                                   // of the countdown to each wave
constexpr int EnemyPoints = 1, BossPoints = 15, WavePoints = 60;    // defense points
constexpr Bounty WaveStartBounty{.Cash = 5, .EXP = 10};             // for each wave that the players reach, including the first one
constexpr int BossScore = 25;
constexpr int MoreEnemiesPerWave = 2;

constexpr int MaxStartingBosses = 2;    // bosses with which a wave can begin

// One value for each difficulty, from `Easy` to `HellsHighway`.
constexpr int LastPhaseWithoutStartingBoss[] = {2, 1, 0, 0, 0, 0, 0};    // index; in the next phase, each wave begins with a boss
constexpr int EnemiesPerBoss[] = {30, 30, 20, 20, 15, 12, 10};           // during a wave, one boss comes for this many enemies

constexpr int SideCount = 2;    // enemies come from the left and from the right
}

WaveDefense::WaveDefense(const Setup& setup)
    : WaveModeBase(setup.Mode, {CounterSeconds, static_cast<int>(setup.Phases.size())}), m_Setup(setup)
{
}

void WaveDefense::OnAwake()
{
    WaveModeBase::OnAwake();
    Receive("GiveDP", &WaveDefense::GiveDP, From::Master);
    Receive("SpendDefensePoints", &WaveDefense::SpendDefensePoints, From::Master);
    Receive("SyncMaxConstructionLevel", &WaveDefense::SyncMaxConstructionLevel, From::Master);
}

void WaveDefense::OnGameStart()
{
    WaveModeBase::OnGameStart();
    SetDefensePoints(m_DefensePoints);    // the master may have sent some while this machine was loading
    AudioManager::PlayMusic(Sound(m_Setup.PrepareMusic));
}

// The waves, on the master.

void WaveDefense::OnBeforeWave() { Reward(WaveStartBounty); }

/// Spawns the bosses with which the wave begins, and starts to spawn its other enemies.
void WaveDefense::SpawnWave()
{
    const auto& design = m_Setup.Phases[static_cast<size_t>(PhaseIndex())];
    // No bosses up to the phase `LastPhaseWithoutStartingBoss`, then one more in each phase.
    const int startingBosses = std::clamp(PhaseIndex() - ByDifficulty(LastPhaseWithoutStartingBoss), 0, MaxStartingBosses);
    for (int i = 0; i < startingBosses; ++i)
        SpawnEnemyBoss(i % SideCount);      // in turn on the left and on the right
    const int earlierWaves = Wave() - 1;    // in all phases; a phase can have several waves
    const int count = design.spawnCount + MoreEnemiesPerWave * earlierWaves;
    m_EnemiesLeft += count;    // `SpawnEnemyBoss` counts the bosses itself
    Start(CoSpawnWave(design, count));
}

/// Spawns the enemies one by one, in turn on the left and on the right. Waits while too many of them are alive. After the first phase, a
/// boss comes in addition for every `EnemiesPerBoss` enemies.
Routine WaveDefense::CoSpawnWave(const GameDifficultyPhase& design, int count)
{
    for (int i = 0; i < count; ++i) {
        co_await Until([&] {
            const int livingEnemies = m_CurrentSpawned;
            return livingEnemies < design.maxSpawn;
        });
        const int side = i % SideCount;
        const bool isBossDue = (i + 1) % ByDifficulty(EnemiesPerBoss) == 0;
        if (PhaseIndex() > 0 && isBossDue)
            SpawnEnemyBoss(side);
        SpawnEnemy(side, design);
        co_await Seconds(Scaled::RespawnTime(design.respawnTime));
    }
}

/// Spawns an ordinary enemy. `side` is the index of the spawn point.
void WaveDefense::SpawnEnemy(int side, const GameDifficultyPhase& design)
{
    const Vec2 position = InGameUnitManager::Instance().GetSpawnPointByIndex(side).Position();
    const auto earlierWaves = static_cast<float>(Wave() - 1);
    auto& enemy = m_Setup.SpawnEnemy(position, design, earlierWaves);
    CountWhileAlive(m_CurrentSpawned, enemy, *this);
    RewardWhenDead(enemy, PlainKill);
    WhenDead(enemy, *this, [this] {
        constexpr int MinForEachPlayer = 1;
        --m_EnemiesLeft;
        ShareDefensePoints(EnemyPoints, MinForEachPlayer);
    });
}

/// Spawns a boss. `side` is the index of the spawn point.
void WaveDefense::SpawnEnemyBoss(int side)
{
    ++m_EnemiesLeft;
    const Vec2 position = InGameUnitManager::Instance().GetSpawnPointByIndex(side).Position();
    const auto earlierWaves = static_cast<float>(Wave() - 1);
    auto& boss = m_Setup.SpawnBoss(position, earlierWaves);
    RewardWhenDead(boss, {.Message = m_Setup.KilledBossMessage, .Score = BossScore, .Cash = 7.5f, .EXP = 15});
    WhenDead(boss, *this, [this] {
        --m_EnemiesLeft;
        ShareDefensePoints(BossPoints);
    });
}

/// Divides the points for a kill among the players, but each gets at least `minForEachPlayer`. In later phases, a kill brings more.
void WaveDefense::ShareDefensePoints(int points, int minForEachPlayer)
{
    const int pointsInThisPhase = points * (PhaseIndex() + 1);
    const int share = pointsInThisPhase / PlayerCount();
    Send("GiveDP", To::All, std::max(share, minForEachPlayer));
}

/// Takes the price of a building from a player. Returns false, and takes nothing, if the player has too few points.
bool WaveDefense::TryCharge(int player, int points)
{
    const bool isLocalPlayer = player == RoomClient::Main().LocalPlayer().Number;
    if (!isLocalPlayer)
        return TryChargeRemotePlayer(player, points);
    if (m_DefensePoints < points)
        return false;
    SpendDefensePoints(points);
    return true;
}

/// Takes the price of a building from a player on another machine. This machine doesn't know what the player has spent on ammo and weapons,
/// so it compares the price with the most points that the player can have left.
bool WaveDefense::TryChargeRemotePlayer(int player, int points)
{
    int& spentOnBuildings = m_PointsSpentOnBuildings[player];
    const int maxPointsLeft = m_EarnedPoints - spentOnBuildings;    // all players have earned the same
    if (maxPointsLeft < points)
        return false;
    spentOnBuildings += points;
    SendTo(player, "SpendDefensePoints", points);
    return true;
}

void WaveDefense::RaiseMaxConstructionLevel()
{
    if (IsMaster())
        Send("SyncMaxConstructionLevel", To::All, m_MaxConstructionLevel + 1);
}

// What each machine does: defense points, music and weapons.

void WaveDefense::SetDefensePoints(int points)
{
    m_DefensePoints = points;
    m_DefensePointsText->SetText(FormatText("DP: <color=#008EFF>{0}</color>", points));
}

void WaveDefense::GiveDP(int amount)
{
    m_EarnedPoints += amount;
    SetDefensePoints(m_DefensePoints + amount);
}

void WaveDefense::OnFight() { AudioManager::PlayMusic(PickSound(m_Setup.BattleMusic)); }

void WaveDefense::OnWaveComplete()
{
    AudioManager::PlayMusic(Sound(m_Setup.PrepareMusic));
    if (IsMaster())
        Send("GiveDP", To::All, WavePoints * Wave() / PlayerCount());
}

/// Each player begins with two pistols and has to buy all other weapons.
PlayerKit WaveDefense::DescribePlayer() const
{
    auto kit = PlayerKit::OfProfile();
    kit.SetWeapons(Equipment::Weapon_Glock17, Equipment::Weapon_Glock17);
    return kit;
}

/// Replaces the weapon in the local player's hand by a new one.
void WaveDefense::CreateAndReplaceWeapon(Equipment equipment) const
{
    constexpr bool IsCurrentWeapon = true;    // the other machines put it into the character's hand; here, `ReplaceWeapon` does
    auto& player = *PlayerController::Instance();
    auto& weapon = player.CreateWeapon(equipment, IsCurrentWeapon);
    weapon.SetRandomAttachments();
    weapon.SyncAttachments();
    player.ReplaceWeapon(weapon);
}
}
