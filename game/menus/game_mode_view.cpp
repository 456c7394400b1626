#include "game/menus/game_mode_view.h"

#include "engine/core/text_format.h"
#include "engine/interface/button.h"
#include "engine/interface/label.h"
#include "engine/interface/scroll_view.h"
#include "game/frame/audio_manager.h"
#include "game/frame/dialog.h"
#include "game/frame/global_data.h"
#include "game/frame/language_manager.h"
#include "game/frame/player_data_manager.h"
#include "game/frame/scene_loader.h"
#include "game/kinds/modes.h"
#include "game/menus/choice_card.h"
#include "game/menus/difficulty_view.h"
#include "game/menus/match_start.h"
#include "game/menus/view_manager.h"
#include "game/progression/equipment_view.h"

namespace Korvane::View {
namespace {
/// Returns the name that the loading screen shows for the mode.
std::string NameOf(GameMode mode) { return SceneLoader::GetTitleText(GlobalData::GetSceneNameByGameMode(mode)); }
}

void GameModeView::OnInitialized()
{
    for (size_t i = 0; i < m_Tabs.size(); ++i) {
        const auto type = static_cast<GameModeType>(i);    // there is one tab for each type, in the same order
        m_Tabs[i].Button->OnClick().Add(this, [this, type] {
            AudioManager::PlayClickSound();
            SetGameModeType(type);
        });
    }
    for (const auto& facts : Modes()) {
        if (!MatchStart::IsPlayable(facts.Mode))
            continue;
        const auto card = m_AddCard(*m_Tabs[static_cast<size_t>(facts.Tab)].Container, facts.Mode);
        card->Initialize(RequiredContentOf(facts.Mode), [this, mode = facts.Mode] { SetGameMode(mode); });
        m_Cards[facts.Mode] = card;
    }
}

void GameModeView::OnLanguageChanged(const LanguageScheme& texts)
{
    for (const auto& [mode, card] : m_Cards) {
        const auto& facts = FactsOf(mode);
        card->SetTexts(NameOf(mode), *facts.Description,
                       RequiredContentOf(mode) ? FormatText(texts.gameModeView.LockedMode, NameOf(facts.UnlockedBy)) : "");
    }
}

/// Called when this screen opens: as the current screen, or as a popup in which the player picks a mode for another screen.
void GameModeView::OnShow()
{
    const bool isPopup = ViewManager::CurrentView() != this;
    if (!isPopup)
        m_SelectorRequest.reset();    // an earlier popup may have been closed without an answer
    if (m_SelectorRequest)
        m_SelectorRequest->Source->m_ViewObject->SetActive(false);    // the popup takes the place of the other screen
    UpdateTabs();
    SetGameModeType(GameModeType::Classic);
    // Modes for which the player can't choose a length or a spawn speed use these values.
    GlobalData::GameLength = GameLength::Standard;
    GlobalData::GameSpawnSpeed = GameSpawnSpeed::Normal;
}

/// Hides tabs without modes. If the player picks the mode of an online room, also hides the modes that can't be played online.
void GameModeView::UpdateTabs() const
{
    const bool isForRoom = m_SelectorRequest.has_value();
    for (size_t i = 0; i < m_Tabs.size(); ++i) {
        const auto type = static_cast<GameModeType>(i);
        const bool hasModes = std::ranges::any_of(m_Cards, [&](const auto& card) { return FactsOf(card.first).Tab == type; });
        const bool isOfflineOnly = type == GameModeType::Others;    // the tutorials and the shooting range
        const bool isHidden = !hasModes || (isForRoom && isOfflineOnly);
        m_Tabs[i].Button->Object().SetActive(!isHidden);
    }
}

/// Returns the first unlocked mode on this tab, or `GameMode::None`.
GameMode GameModeView::FindFirstUnlocked(GameModeType tab) const
{
    for (const auto& facts : Modes()) {
        const auto card = m_Cards.find(facts.Mode);
        if (facts.Tab == tab && card != m_Cards.end() && card->second->IsUnlocked())
            return facts.Mode;
    }
    return GameMode::None;
}

/// Opens the tab with the modes of this type. The Return key then presses the first unlocked mode.
void GameModeView::SetGameModeType(GameModeType type)
{
    for (size_t i = 0; i < m_Tabs.size(); ++i) {
        const bool isChosen = i == static_cast<size_t>(type);
        m_Tabs[i].Container->Object().SetActive(isChosen);
        m_SetHighlighted(*m_Tabs[i].Button, isChosen);
    }
    m_Tabs[static_cast<size_t>(type)].Container->SetPosition({0, 1});    // the top
    const GameMode defaultMode = FindFirstUnlocked(type);
    for (const auto& [mode, card] : m_Cards)
        m_SetReturnKeyButton(*card->m_Button, mode == defaultMode);
}

/// Called when the player picks a mode: for the next match, or for another screen that has opened this one as a popup.
void GameModeView::SetGameMode(GameMode mode)
{
    if (m_SelectorRequest) {    // the other screen only wants to know the mode
        const auto request = CloseSelector();
        request.OnPicked(mode);
        return;
    }
    GlobalData::GameMode = mode;
    const bool isStealthMode = FactsOf(mode).Tab == GameModeType::Stealth;
    const bool needsStealthTutorial = isStealthMode && !PlayerDataManager::SavedData().StealthTutorialPlayed;
    if (HasTrait(mode, ModeTrait::Lesson)) {
        GlobalData::Difficulty = Difficulty::Easy;    // the player can't choose a difficulty for a lesson
        AudioManager::PlayClickSound();
        MatchStart::LoadMatch();
    } else if (needsStealthTutorial && MatchStart::IsPlayable(GameMode::StealthTutorial)) {
        Start(CoAskStealthTutorial());
    } else {
        SwitchToNextView();
    }
}

/// Called when the player has chosen a stealth mode without having played its tutorial. Offers to play the tutorial instead.
Routine GameModeView::CoAskStealthTutorial()
{
    AudioManager::PlayWarningSound();
    const auto& texts = LanguageManager::Data().gameModeView;
    if (co_await Dialog::Confirm({texts.AskStealthTutorial, texts.AcceptStealthTutorial, texts.DenyStealthTutorial}))
        SetGameMode(GameMode::StealthTutorial);         // starts the tutorial at once
    else if (GlobalData::GameMode != GameMode::None)    // `None` if the player has gone back just before the question appeared
        SwitchToNextView();
}

void GameModeView::SwitchToNextView()
{
    AudioManager::PlayClickSound();
    if (GlobalData::GameMode == GameMode::ShootingRange)    // has no difficulties
        ViewManager::SwitchTo<EquipmentView>();
    else
        ViewManager::SwitchTo<DifficultyView>();
}

void GameModeView::OnEscaped()
{
    if (!m_SelectorRequest) {    // not opened by another screen
        ViewBase::OnEscaped();
        return;
    }
    const auto request = CloseSelector();
    request.OnCancelled();
}

// Picking a mode for another screen.

void GameModeView::DisplayAsSelector(ViewBase& source, std::function<void(GameMode)> onPicked, std::function<void()> onCancelled)
{
    m_SelectorRequest = SelectorRequest{source, std::move(onPicked), std::move(onCancelled)};
    ViewManager::DisplayAsPopup(*this);
}

/// Closes the popup and shows the screen that has opened it. The caller then calls one of the returned callbacks.
GameModeView::SelectorRequest GameModeView::CloseSelector()
{
    ViewManager::HidePopup();
    const SelectorRequest request = *m_SelectorRequest;
    m_SelectorRequest.reset();
    request.Source->m_ViewObject->SetActive(true);
    return request;
}
}
