#include "game/menus/in_game_pause_view.h"

#include "engine/interface/button.h"
#include "engine/room/room_client.h"
#include "game/battle/in_game_manager.h"
#include "game/frame/audio_manager.h"
#include "game/frame/dialog.h"
#include "game/frame/language_manager.h"
#include "game/menus/jukebox.h"
#include "game/menus/view_manager.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/online/multiplayer_manager.h"

namespace Korvane::View {
using Multiplayer::MultiplayerManager;

void InGamePauseView::OnInitialized()
{
    s_Instance = this;
    const auto openOnClick = [this](const Ref<Button>& button, const Ref<ViewBase>& view) {
        button->OnClick().Add(this, [view] {
            AudioManager::PlayClickSound();
            ViewManager::SwitchView(*view);
        });
    };
    openOnClick(m_OptionsButton, m_OptionsView);
    m_ExitButton->OnClick().Add(this, [this] { Start(CoExitGame()); });

    const bool isHost = MultiplayerManager::IsMultiplayer() && NetworkComponent::IsMaster();
    m_AdminButton->Object().SetActive(isHost);
    m_BackToLobbyButton->Object().SetActive(isHost);
    openOnClick(m_AdminButton, m_AdminView);
    m_BackToLobbyButton->OnClick().Add(this, ForceGameOver);    // ends the match; then all players return to the lobby
}

void InGamePauseView::OnLanguageChanged(const LanguageScheme&) { m_Jukebox->UpdateTexts(); }

void InGamePauseView::OnEscaped() { InGameManager::Instance().ResumeGame(); }

/// Ends the match for the local player. In an online room, asks first, and also leaves the room.
Routine InGamePauseView::CoExitGame()
{
    AudioManager::PlayClickSound();
    if (MultiplayerManager::IsMultiplayer()) {
        const auto& texts = LanguageManager::Data().game;
        const auto& question = NetworkComponent::IsMaster() ? texts.LeaveServerAsHost : texts.LeaveServer;
        const bool isConfirmed = co_await Dialog::Confirm({question});
        AudioManager::PlayClickSound();    // for both answers
        if (!isConfirmed)
            co_return;
        RoomClient::Main().LeaveRoom();
    }
    InGameManager::Instance().GameOver();    // only on this machine: pays the reward and opens the next scene
}

/// Ends the match for all players in the room. Only called on the host's machine.
void InGamePauseView::ForceGameOver()
{
    InGameManager::Instance().ResumeGame();
    GameModeBase::Instance()->Send("MissionFail", To::All, MissionFailureType::MasterGaveUp);
}
}
