#include "game/modes/defense/wave_mode_base.h"

#include "engine/core/text_format.h"
#include "engine/interface/label.h"
#include "game/battle/audio_manager.h"
#include "game/battle/display_notices.h"
#include "game/battle/in_game_ui_manager.h"
#include "game/frame/language_manager.h"
#include "game/frame/mode_table.h"

namespace Korvane {
namespace {
constexpr int PreparationSeconds = 10;
constexpr float FightSeconds = 3, FightTextSeconds = 2, CompletedSeconds = 5;
}

void WaveModeBase::OnAwake()
{
    Receive("SyncWaveStartCounter", &WaveModeBase::SyncWaveStartCounter, From::Master);
    Receive("SyncWaveComplete", &WaveModeBase::SyncWaveComplete, From::Master);
}

void WaveModeBase::OnGameStart()
{
    SetWave(0);
    ShowWavesLeft();
}

void WaveModeBase::SetWave(int wave)
{
    m_Wave = wave;
    m_WaveText->SetText(FormatText("{0} {1}", LanguageManager::Data().game.wave, wave));
}

void WaveModeBase::ShowWavesLeft() const
{
    auto& display = InGameUIManager::Instance();
    if (IsEndless())
        display.Notices().m_ObjectiveText->SetText(LanguageManager::Data().game.*Facts().Mission);
    else
        display.SetObjectiveTextLocal(ObjectiveTextType::HoldWave, GetWavesLeft());
}

// A wave comes.

Routine WaveModeBase::CoAnnounceWave()
{
    Send("SyncWaveStartCounter", To::Others, m_Wave + 1);
    SetWave(m_Wave + 1);
    co_await CoWaveStartCounter();
}

void WaveModeBase::SyncWaveStartCounter(int wave)
{
    SetWave(wave);
    Start(CoWaveStartCounter());
}

Routine WaveModeBase::CoWaveStartCounter()
{
    auto& display = InGameUIManager::Instance();
    for (int left = m_CounterSeconds; left > 0; --left) {
        AudioManager::PlaySoundOneShot(Sound("ClickSound"));
        display.ShowETAText(FormatText(LanguageManager::Data().game.waveInbound, m_Wave, left));
        co_await Seconds(1);
    }
    display.ShowETAText(LanguageManager::Data().game.fight, FightSeconds + FightTextSeconds);
    AudioManager::PlaySound(Sound("WaveStartSound"));
    co_await Seconds(FightSeconds);
    OnFight();
}

// It is beaten.

Routine WaveModeBase::CoFinishWave()
{
    Send("SyncWaveComplete", To::Others);
    co_await CoWaveComplete();
}

Routine WaveModeBase::CoWaveComplete()
{
    AudioManager::PlaySound(Sound("WaveCompleteSound"));
    InGameUIManager::Instance().ShowETAText(FormatText(LanguageManager::Data().game.waveCompleted, m_Wave));
    OnWaveComplete();
    co_await Seconds(CompletedSeconds);
    ShowWavesLeft();
    OnPreparation();
    for (int left = PreparationSeconds; left > 0; --left) {
        AudioManager::PlaySoundOneShot(Sound("ClickSound"));
        InGameUIManager::Instance().ShowETAText(FormatText(LanguageManager::Data().game.prepareNextFight, left));
        co_await Seconds(1);
    }
}
}
