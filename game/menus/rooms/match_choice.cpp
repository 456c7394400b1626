#include "game/menus/rooms/match_choice.h"

#include "engine/interface/button.h"
#include "game/frame/audio_manager.h"
#include "game/frame/language_manager.h"
#include "game/menus/game_mode_view.h"
#include "game/menus/horizontal_selector.h"
#include "game/menus/view_manager.h"
#include "game/modes/framework/choice_lists.h"

namespace Korvane {
using CustomUI::HorizontalSelector;
using Multiplayer::RoomRules;
using View::GameModeView;
using View::ViewManager;

namespace {
template <class Function>
void ReplaceEntries(HorizontalSelector& selector, Function addEntries)
{
    const int index = selector.Index();
    selector.RemoveAll();
    addEntries();
    selector.SetIndex(index);
}
}

void MatchChoice::Initialize(View::ViewBase& view)
{
    for (const auto& selector : {m_MaxPlayersSelector, m_GameModeSelector, m_DifficultySelector})
        selector->OnChanged().Add(this, [](const auto&, const auto&, int) { AudioManager::PlayClickSound(); });
    m_GameModeSelectButton->OnClick().Add(this, [this, &view] { PickMode(view); });
    LanguageManager::Instance().OnLanguageChanged().Add(this, [this](const auto&) { UpdateTexts(); });
    UpdateTexts();
}

/// Lets the player pick the room's mode in `GameModeView`, which replaces `view` meanwhile.
void MatchChoice::PickMode(View::ViewBase& view) const
{
    AudioManager::PlayClickSound();
    const auto onPicked = [this](GameMode mode) {
        m_GameModeSelector->SetIndex(GameModeUtil::GetGameModeIndex(mode));
        AudioManager::PlayClickSound();
    };
    const auto onCancelled = AudioManager::PlayCancelSound;
    ViewManager::Find<GameModeView>().DisplayAsSelector(view, onPicked, onCancelled);
}

/// Fills the selectors with entries in the current language. The chosen entries stay chosen.
void MatchChoice::UpdateTexts() const
{
    ReplaceEntries(*m_MaxPlayersSelector, [&] {
        for (int players = RoomRules::MinRoomSize; players <= RoomRules::MaxRoomSize; ++players)
            m_MaxPlayersSelector->Add(std::to_string(players), std::to_string(players));
    });
    ReplaceEntries(*m_GameModeSelector, [&] {
        for (const auto mode : GameModeUtil::RoomModes())
            m_GameModeSelector->Add(EnumName(mode), LanguageManager::GetGameModeName(mode));
    });
    ReplaceEntries(*m_DifficultySelector, [&] {
        for (const auto difficulty : DifficultyUtil::Difficulties())
            m_DifficultySelector->Add(EnumName(difficulty), LanguageManager::GetDifficultyName(difficulty));
    });
}

void MatchChoice::Show(const RoomRules& rules) const
{
    m_MaxPlayersSelector->SetIndexByKey(std::to_string(rules.MaxPlayers));
    m_GameModeSelector->SetIndex(GameModeUtil::GetGameModeIndex(rules.GameMode));
    m_DifficultySelector->SetIndex(DifficultyUtil::GetDifficultyIndex(rules.Difficulty));
}

void MatchChoice::WriteTo(RoomRules& rules) const
{
    rules.MaxPlayers = RoomRules::MinRoomSize + m_MaxPlayersSelector->Index();
    rules.GameMode = GameModeUtil::GetGameModeByIndex(m_GameModeSelector->Index());
    rules.Difficulty = DifficultyUtil::GetDifficultyByIndex(m_DifficultySelector->Index());
}
}
