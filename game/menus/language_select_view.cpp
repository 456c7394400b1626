#include "game/menus/language_select_view.h"

#include "engine/interface/button.h"
#include "engine/interface/key_navigation.h"
#include "engine/interface/label.h"
#include "engine/storage/preferences.h"
#include "game/frame/audio_manager.h"
#include "game/frame/escape_manager.h"
#include "game/frame/global_data.h"
#include "game/frame/player_data_manager.h"
#include "game/kinds/modes.h"
#include "game/menus/match_start.h"
#include "game/menus/view_manager.h"

namespace Korvane::View {
constexpr const char* LanguageSelectedKey = "LanguageSelected";

void LanguageSelectView::OnInitialized()
{
    for (const auto& [language, button] : m_LanguageButtons)
        button->OnClick().Add(this, [this, language] { SetLanguage(language); });
    m_PlayButton->OnClick().Add(this, &LanguageSelectView::SaveAndPlay);
    // This screen covers the main menu, which is the current view. The back key does the same as in the main menu: pressed twice, it quits
    // the game. It doesn't close the popups of the main menu, since the player hasn't seen them yet.
    const auto isOpen = [this] { return IsShown(); };
    const auto escapeMainMenu = [] { ViewManager::CurrentView()->Escape(); };
    EscapeManager::Register(*this, EscapeOrder::Overlay, isOpen, escapeMainMenu);
}

void LanguageSelectView::OnShow()
{
    if (Preferences::Has(LanguageSelectedKey))
        Hide();
}

void LanguageSelectView::SetLanguage(I18N::Language language)
{
    AudioManager::PlayClickSound();
    LanguageManager::Instance().SetLanguage(language);
    m_PlayButton->SetInteractable(true);
    for (const auto& [buttonLanguage, button] : m_LanguageButtons)
        m_SetHighlighted(*button, buttonLanguage == language);
    m_ViewObject->Get<KeyNavigation>()->ClearSelection();    // while no control is selected, the Return key presses the play button

    using enum I18N::Language;
    const bool isTranslatedByPlayers = language == Turkish || language == Taiwanese || language == Russian || language == Chinese;
    m_ContributorText->SetText(isTranslatedByPlayers ? "Translated by players. Thank you!" : "");
}

/// Starts the tutorial. If the player has played it before, or its scene doesn't exist, goes on to the main menu.
void LanguageSelectView::SaveAndPlay()
{
    Preferences::SetInt(LanguageSelectedKey, 1);    // from now on, `OnShow` skips this screen
    if (PlayerDataManager::SavedData().tutorialPlayed || !MatchStart::IsPlayable(GameMode::Tutorial)) {
        AudioManager::PlayClickSound();
        Hide();    // the main menu is behind this screen
        return;
    }
    GlobalData::Difficulty = Difficulty::Easy;
    GlobalData::GameMode = GameMode::Tutorial;
    MatchStart::LoadMatch();
}
}
