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
constexpr int PreparationSeconds = 10;
constexpr float FirstWaveSeconds = 5, FightSeconds = 3, FightTextSeconds = 2, CompletedSeconds = 5;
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

int WaveModeBase::GetWavesLeft() const { return m_Plan.Phases * ByDifficulty(m_Plan.WavesPerPhase) - m_Survived; }
int WaveModeBase::Phase() const { return std::clamp((m_Wave - 1) / ByDifficulty(m_Plan.WavesPerPhase), 0, m_Plan.Phases - 1); }

// On the master.

Routine WaveModeBase::CoRunWaves()
{
    co_await Seconds(FirstWaveSeconds);
    while (true) {
        OnWaveNear();
        Send("SyncWaveStartCounter", To::Others, m_Wave + 1);
        SetWave(m_Wave + 1);
        co_await CoWaveStartCounter();
        m_IsFighting = true;
        SendWave();
        co_await Until([this] { return m_Left < 1; });
        m_IsFighting = false;
        m_Survived = m_Wave;
        if (!IsEndless() && GetWavesLeft() < 1)
            break;
        Send("SyncWaveComplete", To::Others, m_Wave);
        co_await CoWaveComplete();
    }
    DisplayNotices::Instance().SetObjectiveText(ObjectiveTextType::HoldWave, 0);
    GameClear();
}

void WaveModeBase::SendColumn(const Column& column, std::function<BaseCharacterController&()> spawn)
{
    m_Left += column.Count;
    Start(CoSendColumn(column, std::move(spawn)));
}

Routine WaveModeBase::CoSendColumn(Column column, std::function<BaseCharacterController&()> spawn)
{
    const auto alive = std::make_shared<int>(0);    // the last ones outlive this routine
    while (column.Count > 0) {
        const int come = *alive < column.MostAlive ? std::min(column.Abreast, column.Count) : 0;
        for (int i = 0; i < come; ++i, --column.Count, ++*alive) {
            WhenDead(spawn(), *this, [this, alive] {
                --*alive;
                --m_Left;
            });
        }
        co_await Seconds(column.Pause);
    }
}

void WaveModeBase::Defend(BaseCharacterController& headquarters, std::function<void()> warn)
{
    headquarters.Health().OnHit().Add(this, [this, warn = std::move(warn)](Health&, const Weapon::DamageInfo&) {
        if (Time::Now() < m_NextWarning)
            return;
        m_NextWarning = Time::Now() + WarningSeconds;
        warn();
    });
    WhenDead(headquarters, *this, [this] { Send("MissionFail", To::All, MissionFailureType::HQDestroyed); });
}

// For everybody.

void WaveModeBase::SetWave(int wave)
{
    m_Wave = wave;
    m_WaveText->SetText(FormatText("{0} {1}", LanguageManager::Data().game.wave, wave));
}

/// Or, in a match without end, what there is to do.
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
    m_Survived = wave;
    Start(CoWaveComplete());
}

Routine WaveModeBase::CoWaveStartCounter()
{
    auto& notices = DisplayNotices::Instance();
    for (int left = m_Plan.CounterSeconds; left > 0; --left) {
        AudioManager::PlaySoundOneShot(Sound("ClickSound"));
        notices.ShowETAText(FormatText(LanguageManager::Data().game.waveInbound, m_Wave, left));
        co_await Seconds(1);
    }
    notices.ShowETAText(LanguageManager::Data().game.fight, FightSeconds + FightTextSeconds);
    AudioManager::PlaySound(Sound("WaveStartSound"));
    co_await Seconds(FightSeconds);
    OnFight();
}

Routine WaveModeBase::CoWaveComplete()
{
    AudioManager::PlaySound(Sound("WaveCompleteSound"));
    DisplayNotices::Instance().ShowETAText(FormatText(LanguageManager::Data().game.waveCompleted, m_Wave));
    OnWaveComplete();
    co_await Seconds(CompletedSeconds);
    ShowWavesLeft();
    OnPreparation();
    for (int left = PreparationSeconds; left > 0; --left) {
        AudioManager::PlaySoundOneShot(Sound("ClickSound"));
        DisplayNotices::Instance().ShowETAText(FormatText(LanguageManager::Data().game.prepareNextFight, left));
        co_await Seconds(1);
    }
}
}
