#include "game/modes/defense/wave_mode_base.h"

#include "engine/core/text_format.h"
#include "engine/core/time.h"
#include "engine/interface/label.h"
#include "game/battle/display_notices.h"
#include "game/characters/base_character_controller.h"
#include "game/frame/audio_manager.h"
#include "game/frame/by_difficulty.h"
#include "game/frame/language_manager.h"
#include "game/frame/mode_table.h"

namespace Korvane {
namespace {
constexpr int PreparationSeconds = 10;    // pause after a wave, before the countdown (`CounterSeconds`) to the next wave
constexpr float FirstWaveDelay = 5;
constexpr float FightDelay = 3;    // from the end of the countdown to the first enemies
constexpr float FightTextSeconds = 5, WaveCompletedSeconds = 5;
}

void WaveModeBase::OnAwake()
{
    Receive("SyncWaveStartCounter", &WaveModeBase::SyncWaveStartCounter, From::Master);
    Receive("SyncWaveComplete", &WaveModeBase::SyncWaveComplete, From::Master);
}

void WaveModeBase::OnGameStart()
{
    SetWave(m_Wave);
    ShowWavesLeft();
    if (IsMaster())
        Start(CoRunWaves());
}

bool WaveModeBase::IsEndless() const
{
    return GlobalData::GameLength == GameLength::Infinite && Facts().Length == LengthChoice::StandardOrInfinite;
}

int WaveModeBase::GetWavesLeft() const { return m_Plan.Phases * ByDifficulty(m_Plan.WavesPerPhase) - m_SurvivedWaves; }
int WaveModeBase::PhaseIndex() const { return std::clamp((m_Wave - 1) / ByDifficulty(m_Plan.WavesPerPhase), 0, m_Plan.Phases - 1); }

// The waves, on the master.

/// Runs the match on the master: countdown, fight and pause for each wave, and the victory after the last one.
Routine WaveModeBase::CoRunWaves()
{
    co_await Seconds(FirstWaveDelay);
    while (true) {
        OnBeforeWave();
        const int nextWave = m_Wave + 1;
        Send("SyncWaveStartCounter", To::Others, nextWave);    // the other machines run `CoWaveStartCounter`, too
        SetWave(nextWave);
        co_await CoWaveStartCounter();
        m_IsFighting = true;
        SpawnWave();
        co_await Until([this] { return m_EnemiesLeft < 1; });
        m_IsFighting = false;
        m_SurvivedWaves = m_Wave;
        if (!IsEndless() && GetWavesLeft() < 1)
            break;
        Send("SyncWaveComplete", To::Others, m_Wave);
        co_await CoWaveComplete();
    }
    constexpr int WavesLeft = 0;
    DisplayNotices::Instance().SetObjectiveText(ObjectiveTextType::HoldWave, WavesLeft);    // on all machines
    GameClear();
}

void WaveModeBase::SpawnOverTime(const SpawnPlan& plan, std::function<BaseCharacterController&()> spawn)
{
    m_EnemiesLeft += plan.Count;
    Start(CoSpawnOverTime(plan, std::move(spawn)));
}

/// Spawns `plan.Count` enemies: `plan.CountPerInterval` at each interval, but none while `plan.MaxAlive` or more of them are alive.
Routine WaveModeBase::CoSpawnOverTime(SpawnPlan plan, std::function<BaseCharacterController&()> spawn)
{
    const auto alive = std::make_shared<int>(0);    // the last enemies outlive this routine, so it can't be a local variable
    int notSpawned = plan.Count;
    while (notSpawned > 0) {
        const int count = *alive < plan.MaxAlive ? std::min(plan.CountPerInterval, notSpawned) : 0;
        for (int i = 0; i < count; ++i) {
            auto& enemy = spawn();
            ++*alive;
            WhenDead(enemy, *this, [this, alive] {
                --*alive;
                --m_EnemiesLeft;    // `SpawnOverTime` has added all enemies of the plan
            });
        }
        notSpawned -= count;
        co_await Seconds(plan.Interval);
    }
}

/// On the master: calls `warn` when the headquarters is hit, at most once in `WarningSeconds`. The match is lost when it is destroyed.
void WaveModeBase::WatchHeadquarters(BaseCharacterController& headquarters, std::function<void()> warn)
{
    headquarters.Health().OnHit().Add(this, [this, warn = std::move(warn)](Health&, const Weapon::DamageInfo&) {
        if (Time::Now() < m_NextWarningAt)
            return;
        m_NextWarningAt = Time::Now() + WarningSeconds;
        warn();
    });
    WhenDead(headquarters, *this, [this] { Send("MissionFail", To::All, MissionFailureType::HQDestroyed); });
}

// The countdowns and texts, on all machines.

void WaveModeBase::SetWave(int wave)
{
    m_Wave = wave;
    m_WaveText->SetText(FormatText("{0} {1}", LanguageManager::Data().game.wave, wave));
}

void WaveModeBase::ShowWavesLeft() const
{
    auto& notices = DisplayNotices::Instance();
    if (IsEndless())
        notices.m_ObjectiveText->SetText(*Facts().Mission);
    else
        notices.SetObjectiveTextLocal(ObjectiveTextType::HoldWave, GetWavesLeft());
}

void WaveModeBase::SyncWaveStartCounter(int wave)
{
    SetWave(wave);
    Start(CoWaveStartCounter());
}

void WaveModeBase::SyncWaveComplete(int wave)
{
    SetWave(wave);
    m_SurvivedWaves = wave;
    Start(CoWaveComplete());
}

/// Shows the countdown to the wave, and calls `OnFight` when the wave begins. Runs on all machines.
Routine WaveModeBase::CoWaveStartCounter()
{
    auto& notices = DisplayNotices::Instance();
    for (int seconds = m_Plan.CounterSeconds; seconds > 0; --seconds) {
        AudioManager::PlaySoundOneShot(Sound("ClickSound"));
        notices.ShowETAText(FormatText(LanguageManager::Data().game.waveInbound, m_Wave, seconds));
        co_await Seconds(1);
    }
    notices.ShowAnnouncement(LanguageManager::Data().game.fight, FightTextSeconds);
    AudioManager::PlaySound(Sound("WaveStartSound"));
    co_await Seconds(FightDelay);
    OnFight();
}

/// Shows that the wave is won, and then the countdown of the pause before the next one. Runs on all machines.
Routine WaveModeBase::CoWaveComplete()
{
    AudioManager::PlaySound(Sound("WaveCompleteSound"));
    DisplayNotices::Instance().ShowAnnouncement(FormatText(LanguageManager::Data().game.waveCompleted, m_Wave));
    OnWaveComplete();
    co_await Seconds(WaveCompletedSeconds);
    ShowWavesLeft();
    OnPreparation();
    for (int seconds = PreparationSeconds; seconds > 0; --seconds) {
        AudioManager::PlaySoundOneShot(Sound("ClickSound"));    // unlike `PlaySound`, doesn't stop the previous sound
        DisplayNotices::Instance().ShowETAText(FormatText(LanguageManager::Data().game.prepareNextFight, seconds));
        co_await Seconds(1);
    }
}
}
