#include "game/menus/options_base.h"

#include "engine/interface/button.h"
#include "engine/interface/slider.h"
#include "game/frame/audio_manager.h"
#include "game/frame/game_setting_manager.h"
#include "game/frame/language_manager.h"
#include "game/menus/horizontal_selector.h"
#include "game/menus/view_manager.h"

namespace Korvane::View {
namespace {
struct PageName {
    const char* Key;
    const std::string* Text;
};
constexpr const auto& Texts = LanguageManager::Data().optionsView;
/// Index: `OptionType`.
constexpr PageName PageNames[] = {{"gamesettings", &Texts.gameSettings},
                                  {"graphics", &Texts.graphics},
                                  {"volumecontrol", &Texts.volumeControl},
                                  {"inputcontrol", &Texts.inputControl},
                                  {"gamedata", &Texts.gameData}};
}

void OptionsBase::OnInitialized()
{
    InitializeSelectors();
    m_MusicVolumeSlider->OnChanged().Add(this, [](float volume) {
        AudioManager::SetMusicVolume(volume);
        AudioManager::Save();
    });
    m_SFXVolumeSlider->OnChanged().Add(this, [this](float volume) {
        AudioManager::SetSFXVolume(volume);
        AudioManager::SetMusicVolume(m_MusicVolumeSlider->Value());    // a victory may have lowered it; `Save` saves both volumes
        AudioManager::Save();
    });
    m_LayoutCustomizingButton->OnClick().Add(this, [this] {
        AudioManager::PlayClickSound();
        ViewManager::DisplayAsPopup(*m_LayoutCustomizeView);
    });
    UpdateSelectors();
    UpdateInputControl();
}

/// Adds the entries to all selectors, still without texts: `OnLanguageChanged` sets these.
void OptionsBase::InitializeSelectors()
{
    constexpr const char* NoText = "";
    auto& pageSelector = *m_TypeSelector;
    for (size_t i = 0; i < m_Pages.size(); ++i)
        pageSelector.Add(PageNames[i].Key, NoText);
    pageSelector.OnChanged().Add(this, [this](const auto& /*key*/, const auto& /*text*/, int index) {
        AudioManager::PlayClickSound();
        m_OptionType = static_cast<OptionType>(index);    // the chosen page
        ShowChosenPage();
    });
    for (size_t i = 0; i < m_Selectors.size(); ++i) {
        const auto& option = PlayerOptions()[i];
        auto& selector = *m_Selectors[i];
        for (const auto& value : option.Values)
            selector.Add(value.Key, NoText);
        selector.OnChanged().Add(this, [this, &option](const auto& /*key*/, const auto& /*text*/, int index) {
            AudioManager::PlayClickSound();
            option.Set(index);
            UpdateInputControl();    // the player may have changed the movement control
        });
    }
}

void OptionsBase::UpdateSelectors()
{
    for (size_t i = 0; i < m_Selectors.size(); ++i)
        m_Selectors[i]->SetIndex(PlayerOptions()[i].Get());
}

void OptionsBase::OnShow()
{
    m_OptionType = OptionType::GameSettings;
    m_TypeSelector->SetIndex(static_cast<int>(m_OptionType));
    ShowChosenPage();
    AudioManager::Load();    // restores the stored volumes, since a fade-out may have lowered the music
    m_MusicVolumeSlider->SetSilently(AudioManager::GetMusicVolume());
    m_SFXVolumeSlider->SetSilently(AudioManager::GetSFXVolume());
}

void OptionsBase::OnFrame()
{
    if (IsShown())
        UpdateSelectors();    // the F11 key also changes the option "FullScreen"
}

void OptionsBase::ShowChosenPage()
{
    for (size_t i = 0; i < m_Pages.size(); ++i)
        m_Pages[i]->SetActive(m_OptionType == static_cast<OptionType>(i));
}

/// Hides the options that don't apply to the current movement control.
void OptionsBase::UpdateInputControl()
{
    const auto movement = GameSettingManager::Instance().m_MovementControl;
    for (size_t i = 0; i < m_Selectors.size(); ++i) {
        if (const auto& required = PlayerOptions()[i].RequiredMovementControl)
            m_Selectors[i]->Object().SetActive(*required == movement);
    }
}

/// Shows the names of the pages and the values of the options in the new language.
void OptionsBase::OnLanguageChanged(const LanguageScheme&)
{
    // `SetValue` changes the text of the value with this key.
    for (const auto& page : PageNames)
        m_TypeSelector->SetValue(page.Key, *page.Text);
    for (size_t i = 0; i < m_Selectors.size(); ++i) {
        const auto& option = PlayerOptions()[i];
        for (const auto& value : option.Values)
            m_Selectors[i]->SetValue(value.Key, *value.Text);
    }
}
}
