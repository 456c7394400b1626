#include "game/modes/capture/extermination.h"

#include "engine/interface/label.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/frame/language_manager.h"
#include "game/kinds/modes.h"
#include "game/modes/framework/difficulty_factors.h"
#include "game/modes/framework/unit_spawning.h"
#include "game/online/multiplayer_manager.h"

namespace Korvane {
using Multiplayer::MultiplayerManager;

namespace {
constexpr int CounterSeconds = 10;    // of the countdown to each wave
constexpr float SpawnInterval = 1.75f;
constexpr int LonePlayerRespawnSeconds = 10;
constexpr float HQHealth = 5000;

struct EnemyFacts {
    int Count[Extermination::Phases];    // basic number in a wave of each phase; 0: none come
    int MorePerWave;                     // added to `Count` for each earlier wave of the match
    int MaxAlive[Extermination::Phases];
    float Cash, EXP;    // bonus for each kill, on top of the normal reward
};
// In the order of `Enemy`.
constexpr EnemyFacts Enemies[] = {
    {{30, 40, 50, 60}, 2, {15, 10, 5, 5}, 0, 0}, {{30, 30, 30, 30}, 2, {15, 10, 5, 5}, 1, 2}, {{0, 20, 20, 20}, 2, {5, 5, 5, 5}, 2, 5},
    {{0, 20, 20, 20}, 1, {5, 5, 10, 5}, 3, 10},  {{0, 0, 30, 30}, 2, {5, 5, 5, 5}, 1, 2},     {{0, 0, 0, 20}, 1, {5, 5, 5, 5}, 3, 10},
};
static_assert(std::size(Enemies) == Extermination::EnemyKinds);
}

Extermination::Extermination() : WaveModeBase(GameMode::Extermination, {CounterSeconds, Phases}) { m_ResupplyCabinetReuseTime = 60; }

int Extermination::GetSpawnCount(Enemy kind, int phase, int wave)
{
    const auto& facts = Enemies[static_cast<size_t>(kind)];
    const int count = facts.Count[phase];
    return count > 0 ? count + facts.MorePerWave * (wave - 1) : 0;
}

int Extermination::GetPlayerRespawnTime() const
{
    return MultiplayerManager::IsMultiplayer() ? GameModeBase::GetPlayerRespawnTime() : LonePlayerRespawnSeconds;
}

void Extermination::OnAwake()
{
    WaveModeBase::OnAwake();
    CreateDesigns();
    Receive("ShowWarningMessage", &Extermination::ShowWarningMessage, From::Master);
}

void Extermination::OnGameStart()
{
    WaveModeBase::OnGameStart();
    EnableLonePlayerRespawn();    // the match is only lost when the headquarters is destroyed
    if (!IsMaster())
        return;
    SpawnHQ();
    ProduceAllyUnits();
}

void Extermination::SpawnHQ()
{
    auto& headquarters = InGameUnitManager::Instance().SpawnAlly("HQ", m_HQSpawnPoint->Position());
    headquarters.Health().Initialize(&headquarters, HQHealth);
    const auto warn = [this] { Send("ShowWarningMessage", To::All); };
    WatchHeadquarters(headquarters, warn);    // warns when it is hit, and ends the match when it is destroyed
}

void Extermination::ShowWarningMessage()
{
    m_WarningMessage->SetText(LanguageManager::Data().game.HQUnderAttack);
    m_WarningPanel->SetActive(true);
    CancelCall(m_HideWarningCall);
    m_HideWarningCall = CallLater(WarningSeconds, [this] { m_WarningPanel->SetActive(false); });
}

// The waves, on the master.

/// Starts to spawn the enemies of the current wave, all kinds at the same time. A phase consists of one or more waves.
void Extermination::SpawnWave()
{
    for (size_t i = 0; i < EnemyKinds; ++i) {
        const auto kind = static_cast<Enemy>(i);
        const auto& facts = Enemies[i];
        const SpawnPlan plan{.Count = GetSpawnCount(kind, PhaseIndex(), Wave()),
                             .MaxAlive = facts.MaxAlive[PhaseIndex()],
                             .Interval = Scaled::RespawnTime(SpawnInterval)};
        SpawnOverTime(plan, [this, kind, &facts]() -> BaseCharacterController& {
            auto& enemy = Units::SpawnHumanoid(DescribeEnemy(kind));
            RewardWhenDead(enemy, {.Cash = facts.Cash, .EXP = facts.EXP, .Kills = 1});
            return enemy;
        });
    }
}
}
