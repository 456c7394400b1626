#include "game/modes/capture/extermination.h"

#include "engine/interface/label.h"
#include "game/battle/in_game_ui_manager.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/frame/global_data.h"
#include "game/frame/language_manager.h"
#include "game/modes/capture/field_units.h"
#include "game/modes/framework/difficulty_factors.h"
#include "game/online/multiplayer_manager.h"

namespace Korvane {
using Multiplayer::MultiplayerManager;

namespace {
constexpr float FirstWaveSeconds = 5;
constexpr int CounterSeconds = 10;
constexpr float SpawnSeconds = 1.75f;
constexpr int LonePlayerReturnSeconds = 10;
constexpr float HQHealth = 5000, WarningSeconds = 5;
constexpr int WavesPerPhase[] = {1, 1, 2, 3, 4, 4, 4};    // from `Easy` to `HellsHighway`

struct EnemyFacts {
    int Count[Extermination::Phases];    // none: they don't come yet
    int MoreEachWave;
    int MaxAlive[Extermination::Phases];
    float Cash, EXP;    // for each, beyond what all kills bring
};
// In the order of `Enemy`.
constexpr EnemyFacts Enemies[] = {
    {{30, 40, 50, 60}, 2, {15, 10, 5, 5}, 0, 0}, {{30, 30, 30, 30}, 2, {15, 10, 5, 5}, 1, 2}, {{0, 20, 20, 20}, 2, {5, 5, 5, 5}, 2, 5},
    {{0, 20, 20, 20}, 1, {5, 5, 10, 5}, 3, 10},  {{0, 0, 30, 30}, 2, {5, 5, 5, 5}, 1, 2},     {{0, 0, 0, 20}, 1, {5, 5, 5, 5}, 3, 10},
};
static_assert(std::size(Enemies) == Extermination::EnemyKinds);
}

Extermination::Extermination() : WaveModeBase(Korvane::GameMode::Extermination, CounterSeconds) { m_ResupplyCabinetReuseTime = 60; }

int Extermination::GetSpawnCount(Enemy kind, int phase, int wave)
{
    const auto& facts = Enemies[static_cast<size_t>(kind)];
    const int count = facts.Count[phase];
    return count > 0 ? count + facts.MoreEachWave * (wave - 1) : 0;
}

int Extermination::GetWavePerPhase()
{
    const auto difficulty = static_cast<size_t>(GlobalData::Difficulty);
    if (difficulty >= std::size(WavesPerPhase))
        throw Error("Invalid Difficulty: " + EnumName(GlobalData::Difficulty));
    return WavesPerPhase[difficulty];
}

int Extermination::GetPlayerRespawnTime() const
{
    return MultiplayerManager::IsMultiplayer() ? GameModeBase::GetPlayerRespawnTime() : LonePlayerReturnSeconds;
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
    if (!MultiplayerManager::IsMultiplayer())
        LetLonePlayerReturn(*this, LonePlayerReturnSeconds);
    if (!IsMaster())
        return;
    SpawnHQ();
    Start(CoRunWaves());
    ProduceAllyUnits();
}

// The house.

void Extermination::SpawnHQ()
{
    auto& headquarters = InGameUnitManager::Instance().SpawnAlly("HQ", m_HQSpawnPoint->Position());
    headquarters.Health().Initialize(&headquarters, HQHealth);
    headquarters.Health().OnHit().Add(this, [this](Health&, const Weapon::DamageInfo&) { HandleHQHit(); });
    WhenDead(headquarters, *this, [this] { Send("MissionFail", To::All, MissionFailureType::HQDestroyed); });
}

void Extermination::HandleHQHit()
{
    if (std::exchange(m_HQHitWarningLocked, true))
        return;
    Send("ShowWarningMessage", To::All);
    CallLater(WarningSeconds, [this] { m_HQHitWarningLocked = false; });
}

void Extermination::ShowWarningMessage()
{
    m_WarningMessage->SetText(LanguageManager::Data().game.HQUnderAttack);
    m_WarningPanel->SetActive(true);
    Stop(m_CoHideWarning);
    m_CoHideWarning = Start(CoHideWarning());
}

Routine Extermination::CoHideWarning()
{
    co_await Seconds(WarningSeconds);
    m_WarningPanel->SetActive(false);
}

// The waves, on the master.

Routine Extermination::CoRunWaves()
{
    const int waves = GetWavePerPhase() * Phases;
    co_await Seconds(FirstWaveSeconds);
    for (int wave = 1; wave <= waves; ++wave) {
        m_Phase = (wave - 1) / GetWavePerPhase();
        co_await CoAnnounceWave();

        m_WaveInProgress = true;
        for (size_t i = 0; i < EnemyKinds; ++i) {
            const auto kind = static_cast<Enemy>(i);
            const int count = GetSpawnCount(kind, m_Phase, wave);
            m_RemainKillForClear += count;
            Start(CoSpawnEnemies(kind, count));
        }
        co_await Until([this] { return m_RemainKillForClear < 1; });
        m_WaveInProgress = false;
        if (wave < waves)
            co_await CoFinishWave();
    }
    InGameUIManager::Instance().SetObjectiveText(ObjectiveTextType::HoldWave, 0);
    GameClear();
}

Routine Extermination::CoSpawnEnemies(Enemy kind, int count)
{
    const auto index = static_cast<size_t>(kind);
    const int maxAlive = Enemies[index].MaxAlive[m_Phase];
    const float pause = Scaled::RespawnTime(SpawnSeconds);
    for (int spawned = 0; spawned < count;) {
        if (m_Alive[index] < maxAlive) {
            ++spawned;
            auto& enemy = SpawnEnemy(kind);
            CountWhileAlive(m_Alive[index], enemy, *this);
            Reward(enemy, {.Cash = Enemies[index].Cash, .EXP = Enemies[index].EXP, .Kills = 1});
            WhenDead(enemy, *this, [this] { --m_RemainKillForClear; });
        }
        co_await Seconds(pause);
    }
}
}
