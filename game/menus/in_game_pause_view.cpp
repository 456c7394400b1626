#include "game/menus/in_game_pause_view.h"

#include "engine/interface/button.h"
#include "engine/interface/slider.h"
#include "game/battle/audio_manager.h"
#include "game/battle/in_game_manager.h"

namespace Korvane::View {
void InGamePauseView::OnInitialized()
{
    s_Instance = *this;
    m_ResumeButton->OnClick().Add(this, [] { InGameManager::Instance().ResumeGame(); });
    m_ExitButton->OnClick().Add(this, [] { InGameManager::Instance().GameOver(); });
    m_MusicSlider->OnChanged().Add(this, [](float volume) {
        AudioManager::SetMusicVolume(volume);
        AudioManager::Save();
    });
    m_SFXSlider->OnChanged().Add(this, [](float volume) {
        AudioManager::SetSFXVolume(volume);
        AudioManager::Save();
    });
}

void InGamePauseView::OnShow()
{
    m_MusicSlider->SetSilently(AudioManager::GetMusicVolume());
    m_SFXSlider->SetSilently(AudioManager::GetSFXVolume());
}

void InGamePauseView::OnEscaped() { InGameManager::Instance().ResumeGame(); }
}
