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

namespace Korvane {
namespace {
constexpr int CounterSeconds = 5;
constexpr int EnemyKillReward = 1, BossKillReward = 15, WaveClearReward = 60;    // defence points
constexpr Bounty EachWave{.Cash = 5, .EXP = 10};
constexpr int BossScore = 25, EnemiesMoreEachWave = 2, MostOpeningBosses = 2;

// From `Easy` to `HellsHighway`.
constexpr int OpeningBossesLess[] = {2, 1, 0, 0, 0, 0, 0};
constexpr int BossInterval[] = {30, 30, 20, 20, 15, 12, 10};    // enemies for each boss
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
    SetDefensePoints(m_DefensePoints);    // a slow machine may have heard of some already
    AudioManager::PlayMusic(Sound(m_Setup.PrepareMusic));
}

// The waves, on the master.

void WaveDefense::OnWaveNear() { Reward(EachWave); }

void WaveDefense::SendWave()
{
    const auto& design = m_Setup.Phases[static_cast<size_t>(Phase())];
    const int bosses = std::clamp(Phase() - ByDifficulty(OpeningBossesLess), 0, MostOpeningBosses);
    for (int i = 0; i < bosses; ++i)
        SpawnEnemyBoss(i % 2);
    const int count = design.spawnCount + EnemiesMoreEachWave * (Wave() - 1);
    m_Left += count;
    Start(CoSpawnWave(design, count));
}

/// One from each side in turn, as long as there is room for him.
Routine WaveDefense::CoSpawnWave(const GameDifficultyPhase& design, int count)
{
    for (int spawned = 0; spawned < count;) {
        co_await Until([&] { return m_CurrentSpawned < design.maxSpawn; });
        const int side = spawned++ % 2;
        if (Phase() > 0 && spawned % ByDifficulty(BossInterval) == 0)
            SpawnEnemyBoss(side);
        SpawnEnemy(side, design);
        co_await Seconds(Scaled::RespawnTime(design.respawnTime));
    }
}

void WaveDefense::SpawnEnemy(int side, const GameDifficultyPhase& design)
{
    const Vec2 place = InGameUnitManager::Instance().GetSpawnPointByIndex(side).Position();
    auto& enemy = m_Setup.SpawnEnemy(place, design, static_cast<float>(Wave() - 1));
    CountWhileAlive(m_CurrentSpawned, enemy, *this);
    Reward(enemy, PlainKill);
    WhenDead(enemy, *this, [this] {
        --m_Left;
        GivePoints(EnemyKillReward, 1);
    });
}

void WaveDefense::SpawnEnemyBoss(int side)
{
    ++m_Left;
    const Vec2 place = InGameUnitManager::Instance().GetSpawnPointByIndex(side).Position();
    auto& boss = m_Setup.SpawnBoss(place, static_cast<float>(Wave() - 1));
    Reward(boss, {m_Setup.KilledBossMessage, BossScore, 7.5f, 15});
    WhenDead(boss, *this, [this] {
        --m_Left;
        GivePoints(BossKillReward, 0);
    });
}

/// The players share what is earned.
void WaveDefense::GivePoints(int reward, int least) { Send("GiveDP", To::All, std::max(reward * (Phase() + 1) / Players(), least)); }

/// What a friend buys for himself only his own machine counts. What he builds costs him what he has earned.
bool WaveDefense::Charge(int player, int points)
{
    const bool isFriend = player != 0 && player != RoomClient::Main().LocalPlayer().Number;
    if ((isFriend ? m_EarnedPoints - m_ChargedPoints[player] : m_DefensePoints) < points)
        return false;
    if (!isFriend) {
        SpendDefensePoints(points);
        return true;
    }
    m_ChargedPoints[player] += points;
    SendTo(player, "SpendDefensePoints", points);
    return true;
}

void WaveDefense::RaiseMaxConstructionLevel()
{
    if (IsMaster())
        Send("SyncMaxConstructionLevel", To::All, m_MaxConstructionLevel + 1);
}

// The waves, as everybody sees them.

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
        Send("GiveDP", To::All, WaveClearReward * Wave() / Players());
}

/// Two pistols to begin with; the rest is sold on the field.
PlayerKit WaveDefense::DescribePlayer() const
{
    auto kit = PlayerKit::OfProfile();
    kit.Carry(Equipment::Weapon_Glock17, Equipment::Weapon_Glock17);
    return kit;
}

void WaveDefense::CreateAndReplaceWeapon(Equipment equipment) const
{
    auto& player = *PlayerController::Instance();
    auto& weapon = player.CreateWeapon(equipment, true);
    weapon.SetRandomAttachments();
    weapon.SyncAttachments();
    player.ReplaceWeapon(weapon);
}
}
