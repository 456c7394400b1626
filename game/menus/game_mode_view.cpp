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
/// As the loading screen calls it.
std::string NameOf(GameMode mode) { return SceneLoader::GetTitleText(GlobalData::GetSceneNameByGameMode(mode)); }
}

void GameModeView::OnInitialized()
{
    for (size_t i = 0; i < m_Tabs.size(); ++i) {
        m_Tabs[i].Button->OnClick().Add(this, [this, i] {
            AudioManager::PlayClickSound();
            SetGameModeType(static_cast<GameModeType>(i));
        });
    }
    for (const auto& facts : Modes()) {
        if (!MatchStart::IsPlayable(facts.Mode))
            continue;
        const auto card = m_AddCard(*m_Tabs[static_cast<size_t>(facts.Tab)].Container, facts.Mode);
        card->Offer(LockOf(facts.Mode), [this, mode = facts.Mode] { SetGameMode(mode); });
        m_Cards[facts.Mode] = card;
    }
}

void GameModeView::OnLanguageChanged(const LanguageScheme& texts)
{
    for (const auto& [mode, card] : m_Cards) {
        const auto& facts = FactsOf(mode);
        card->SetTexts(NameOf(mode), *facts.Description,
                       LockOf(mode) ? FormatText(texts.gameModeView.LockedMode, NameOf(facts.OpenedBy)) : "");
    }
}

void GameModeView::OnShow()
{
    if (ViewManager::CurrentView() == this)
        m_Selection.reset();    // the screen that asked has gone meanwhile
    if (m_Selection)
        m_Selection->Source->m_ViewObject->SetActive(false);
    for (size_t i = 0; i < m_Tabs.size(); ++i) {
        const auto type = static_cast<GameModeType>(i);
        const bool hasModes = std::ranges::any_of(m_Cards, [&](const auto& card) { return FactsOf(card.first).Tab == type; });
        m_Tabs[i].Button->Object().SetActive(hasModes && !(m_Selection && type == GameModeType::Others));
    }
    SetGameModeType(GameModeType::Classic);
    GlobalData::GameLength = GameLength::Standard;    // both for modes that don't ask
    GlobalData::GameSpawnSpeed = GameSpawnSpeed::Normal;
}

void GameModeView::SetGameModeType(GameModeType type)
{
    for (size_t i = 0; i < m_Tabs.size(); ++i) {
        const bool isChosen = i == static_cast<size_t>(type);
        m_Tabs[i].Container->Object().SetActive(isChosen);
        m_Mark(*m_Tabs[i].Button, isChosen);
    }
    m_Tabs[static_cast<size_t>(type)].Container->SetPosition({0, 1});
    const auto first = std::ranges::find_if(
        Modes(), [&](const auto& facts) { return facts.Tab == type && m_Cards.contains(facts.Mode) && m_Cards.at(facts.Mode)->IsOpen(); });
    for (const auto& [mode, card] : m_Cards)
        m_Propose(*card->m_Button, first != Modes().end() && mode == first->Mode);
}

void GameModeView::SetGameMode(GameMode mode)
{
    if (m_Selection) {
        EndSelection().OnPicked(mode);
        return;
    }
    GlobalData::GameMode = mode;
    if (HasTrait(mode, ModeTrait::Lesson)) {
        GlobalData::Difficulty = Difficulty::Easy;
        AudioManager::PlayClickSound();
        MatchStart::LoadMatch();
    } else if (FactsOf(mode).Tab == GameModeType::Stealth && !PlayerDataManager::SavedData().StealthTutorialPlayed &&
               MatchStart::IsPlayable(GameMode::StealthTutorial)) {
        Start(CoAskStealthTutorial());
    } else {
        SwitchToNextView();
    }
}

Routine GameModeView::CoAskStealthTutorial()
{
    AudioManager::PlayErrorSound();
    const auto& texts = LanguageManager::Data().gameModeView;
    if (co_await Dialog::Confirm({texts.AskStealthTutorial, texts.AcceptStealthTutorial, texts.DenyStealthTutorial}))
        SetGameMode(GameMode::StealthTutorial);
    else
        SwitchToNextView();
}

void GameModeView::SwitchToNextView()
{
    AudioManager::PlayClickSound();
    if (GlobalData::GameMode == GameMode::ShootingRange)
        ViewManager::SwitchTo<EquipmentView>();
    else
        ViewManager::SwitchTo<DifficultyView>();
}

void GameModeView::OnEscaped()
{
    if (m_Selection)
        EndSelection().OnCancelled();
    else
        ViewBase::OnEscaped();
}

// For other screens.

void GameModeView::DisplayAsSelector(ViewBase& source, std::function<void(GameMode)> onPicked, std::function<void()> onCancelled)
{
    m_Selection = Selection{source, std::move(onPicked), std::move(onCancelled)};
    ViewManager::DisplayAsPopup(*this);
}

GameModeView::Selection GameModeView::EndSelection()
{
    ViewManager::HidePopup();
    const Selection ended = *std::exchange(m_Selection, std::nullopt);
    ended.Source->m_ViewObject->SetActive(true);
    return ended;
}
}
