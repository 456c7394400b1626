// Who plays: the characters of all players in the room, whom the fallen watch, and what happens when somebody leaves.

#include "engine/core/text_format.h"
#include "game/battle/display_chat.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/frame/audio_manager.h"
#include "game/frame/language_manager.h"
#include "game/online/multiplayer_manager.h"
#include "game/online/names.h"
#include "game/player/player_camera_controller.h"
#include "game/player/player_controller.h"

#include <algorithm>

namespace Korvane {
using Multiplayer::MultiplayerManager;

void InGameManager::AddPlayer(int playerNumber, PlayerController& character)
{
    if (const auto former = GetPlayerControllerByActorNumber(playerNumber); former && former != &character)
        throw Error("Player " + std::to_string(playerNumber) + " has a character already");
    const auto known = std::ranges::find(m_Players, playerNumber, &Player::Number);
    if (known == m_Players.end())
        m_Players.push_back({playerNumber, character});
    else
        known->Character = character;
}

template <class Test>
Ref<PlayerController> InGameManager::FindPlayer(Test test) const
{
    const auto found = std::ranges::find_if(m_Players, [&](const Player& player) { return player.Character && test(*player.Character); });
    return found == m_Players.end() ? nullptr : found->Character;
}

Ref<PlayerController> InGameManager::GetPlayerControllerByViewID(int viewID) const
{
    return FindPlayer([&](const auto& character) { return character.ViewId() == viewID; });
}

Ref<PlayerController> InGameManager::GetPlayerControllerByActorNumber(int playerNumber) const
{
    return FindPlayer([&](const auto& character) { return character.OwnerNumber() == playerNumber; });
}

Ref<PlayerController> InGameManager::GetMasterPlayerController() const
{
    return GetPlayerControllerByActorNumber(RoomClient::Main().MasterNumber());
}

std::vector<Ref<PlayerController>> InGameManager::GetAlivePlayers() const
{
    std::vector<Ref<PlayerController>> alive;
    for (const auto& player : m_Players) {
        if (player.Character && player.Character->Health().Alive())
            alive.push_back(player.Character);
    }
    return alive;
}

// The fallen watch the others.

void InGameManager::FollowPlayer(int step)
{
    const auto players = GetAlivePlayers();
    if (players.empty())
        return;
    const auto targetOf = [](const Ref<PlayerController>& player) { return player->Object().Find("CameraFollowTarget"); };
    auto& watched = PlayerCameraController::Instance().m_Target;
    const int count = static_cast<int>(players.size());
    const int place = static_cast<int>(std::ranges::find(players, watched, targetOf) - players.begin()) % count;    // nobody's: the first
    watched = targetOf(players[static_cast<size_t>((place + step + count) % count)]);
}

// Who leaves.

/// Calls with each thing that happens in the room, and who hears of it.
template <class Use>
void InGameManager::ForEachRoomEvent(Use use)
{
    auto& room = RoomClient::Main().On;
    use(room.PlayerLeft, &InGameManager::HandlePlayerLeft);
    use(room.MasterChanged, &InGameManager::HandleMasterChanged);
    use(room.LeftRoom, &InGameManager::GameOver);
    use(room.Disconnected, &InGameManager::HandleDisconnect);
    use(MultiplayerManager::OnMessageReceived(), &InGameManager::HandleMessageReceive);
}

void InGameManager::ListenToRoom()
{
    ForEachRoomEvent([this](auto& event, auto handler) { event.Add(this, handler); });
}

void InGameManager::StopListeningToRoom()
{
    ForEachRoomEvent([this](auto& event, auto handler) { event.Remove(this, handler); });
}

void InGameManager::HandlePlayerLeft(const RoomPlayer& leaver)
{
    auto& display = InGameUIManager::Instance();
    const auto entry = std::ranges::find(m_Players, leaver.Number, &Player::Number);
    if (entry != m_Players.end()) {
        const auto character = entry->Character;
        if (IsMaster())
            PlayerController::Instance()->CleanupLeftPlayerFeatures(character->ViewId());
        std::erase(InGameUnitManager::Instance().SpawnedAllies(), character);
        m_Players.erase(entry);
        m_OnPlayerLeft.Raise(*character);
        display.RemovePlayerIndicator(leaver);
    }
    display.Chat().DisplayDirectQuickMessage(
        FormatText(LanguageManager::Data().Multiplayer.QuickMessage.PlayerLeft, Multiplayer::NameOf(leaver)),
        Multiplayer::Chat::QuickMessageType::PlayerLeft);
    AudioManager::PlaySound(Sound("WarningSound"));
}

/// Nobody can take over a running battle.
void InGameManager::HandleMasterChanged(const RoomPlayer&)
{
    MultiplayerManager::ForceDisconnected = Multiplayer::ForceDisconnectedReason::HostLeft;
    RoomClient::Main().LeaveRoom();
    GameOver();
}
}
