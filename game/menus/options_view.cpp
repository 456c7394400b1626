#include "game/menus/options_view.h"

#include "engine/interface/button.h"
#include "engine/interface/label.h"
#include "game/frame/audio_manager.h"
#include "game/frame/debug_console.h"
#include "game/frame/dialog.h"
#include "game/frame/language_manager.h"
#include "game/frame/platform_settings.h"
#include "game/menus/game_data_page.h"
#include "game/menus/horizontal_selector.h"

namespace Korvane::View {
void OptionsView::OnInitialized()
{
    OptionsBase::OnInitialized();
    if (!PlatformSettings::GameDataEnabled)
        m_TypeSelector->Remove(static_cast<int>(OptionType::GameData));    // the last page, so the others keep their indices
    m_LanguageSelector->OnChanged().Add(this, [](const auto&, const auto&, int index) {
        AudioManager::PlayClickSound();
        const auto language = static_cast<I18N::Language>(index);    // the selector lists the languages in the order of the enumeration
        LanguageManager::Instance().SetLanguage(language);
    });
    m_DebugConsoleButton->OnClick().Add(this, [this] { Start(CoToggleDebugConsole()); });
}

void OptionsView::OnShow()
{
    OptionsBase::OnShow();
    UpdateDebugConsole();
}

void OptionsView::OnLanguageChanged(const LanguageScheme& texts)
{
    OptionsBase::OnLanguageChanged(texts);
    m_LanguageSelector->SetIndex(static_cast<int>(LanguageManager::Language()));
    m_GameDataPage->UpdateTexts();
}

void OptionsView::OnEscaped()
{
    if (m_GameDataPage->IsReadingCloudSave())
        AudioManager::PlayErrorSound();
    else
        OptionsBase::OnEscaped();
}

/// Shows the button of the debug console and its label only in debug mode.
void OptionsView::UpdateDebugConsole()
{
    m_DebugConsoleButton->Object().Parent()->SetActive(DebugConsole::DebugMode());
    m_DebugConsoleButton->Caption()->SetText(DebugConsole::Enabled() ? "Disable" : "Enable");
}

/// Enables the debug console, or disables it after a confirmation. Disabling the console also ends debug mode, and the options
/// then hide the button that calls this function.
Routine OptionsView::CoToggleDebugConsole()
{
    AudioManager::PlayClickSound();
    if (!DebugConsole::Enabled()) {
        DebugConsole::Enable();
    } else if (co_await Dialog::Confirm({"If you disable the debug console, it also ends debug mode."})) {
        AudioManager::PlayClickSound();
        DebugConsole::DisableDebugMode();
        DebugConsole::Disable();
    } else {
        AudioManager::PlayCancelSound();
    }
    UpdateDebugConsole();
}
}
