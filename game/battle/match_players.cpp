// The characters of all players, the camera of dead players, and what happens when somebody leaves the room.

#include "engine/core/text_format.h"
#include "engine/physics/layers.h"
#include "engine/physics/physics.h"
#include "game/battle/display_chat.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/frame/audio_manager.h"
#include "game/frame/language_manager.h"
#include "game/modes/framework/passenger.h"
#include "game/online/multiplayer_manager.h"
#include "game/online/names.h"
#include "game/player/player_camera_controller.h"
#include "game/player/player_controller.h"

#include <algorithm>

namespace Korvane {
using Multiplayer::MultiplayerManager;

void InGameManager::AddPlayer(int playerNumber, PlayerController& character)
{
    // The character may come from the pool again, and may still be in the entry of its last player.
    std::erase_if(m_Players, [&](const Player& player) { return player.Number != playerNumber && player.Character == &character; });
    const auto existing = GetPlayerControllerByActorNumber(playerNumber);
    if (existing && existing != &character)
        throw Error("Player " + std::to_string(playerNumber) + " has a character already");
    const auto entry = std::ranges::find(m_Players, playerNumber, &Player::Number);
    if (entry == m_Players.end())
        m_Players.push_back({playerNumber, character});
    else
        entry->Character = character;    // the entry stays when a character is destroyed
}

template <class Test>
Ref<PlayerController> InGameManager::FindCharacter(Test test) const
{
    const auto found = std::ranges::find_if(m_Players, [&](const Player& player) { return player.Character && test(*player.Character); });
    return found == m_Players.end() ? nullptr : found->Character;
}

Ref<PlayerController> InGameManager::GetPlayerControllerByViewID(int viewID) const
{
    return FindCharacter([&](const auto& character) { return character.ViewId() == viewID; });
}

Ref<PlayerController> InGameManager::GetPlayerControllerByActorNumber(int playerNumber) const
{
    return FindCharacter([&](const auto& character) { return character.OwnerNumber() == playerNumber; });
}

Ref<PlayerController> InGameManager::GetMasterPlayerController() const
{
    return GetPlayerControllerByActorNumber(RoomClient::Main().MasterNumber());
}

bool InGameManager::IsInLevel(Vec2 position)
{
    constexpr Vec2 hips{0, 1}, down{0, -1};
    constexpr float maxHeight = 50;    // units above the ground; no place in a level is higher
    const auto ground = Physics::Ray(position + hips, down, maxHeight, Layers::Mask("Ground"));
    const bool isAboveGround = ground && ground->Distance > 0;       // 0 if the position is inside the ground
    return isAboveGround && !Passenger::IsInCabin(ground->Point);    // the cabins below the level have floors, too
}

std::vector<Ref<PlayerController>> InGameManager::GetAlivePlayers() const
{
    std::vector<Ref<PlayerController>> alive;
    for (const auto& player : m_Players) {
        const auto& character = player.Character;
        const bool isInMatch = character && character->Object().IsActive();    // false if its machine has removed the character
        if (isInMatch && character->Health().Alive())
            alive.push_back(character);
    }
    return alive;
}

// The camera of dead players.

/// Returns the object that the camera follows while it shows this player.
static Ref<SceneObject> CameraTargetOf(const Ref<PlayerController>& player) { return player->Object().Find("CameraFollowTarget"); }

/// Lets the camera follow another living player: `step` is 1 for the next one, -1 for the previous one.
void InGameManager::FollowPlayer(int step)
{
    const auto players = GetAlivePlayers();
    if (players.empty())
        return;
    auto& cameraTarget = PlayerCameraController::Instance().m_Target;
    const auto current = std::ranges::find(players, cameraTarget, CameraTargetOf);
    // If the camera follows none of them, `step` counts from the first one.
    const int index = current == players.end() ? 0 : static_cast<int>(current - players.begin());
    const int count = static_cast<int>(players.size());
    const int newIndex = (index + step + count) % count;    // after the last player comes the first one, and vice versa
    cameraTarget = CameraTargetOf(players[static_cast<size_t>(newIndex)]);
}

// Events of the room.

/// Calls `visit` with each event that this class listens to, and with its handler. Used to add all handlers, and to remove them again.
template <class Visit>
void InGameManager::ForEachRoomEvent(Visit visit)
{
    auto& room = RoomClient::Main().On;
    visit(room.PlayerLeft, &InGameManager::HandlePlayerLeft);
    visit(room.MasterChanged, &InGameManager::HandleMasterChanged);
    visit(room.LeftRoom, &InGameManager::GameOver);    // leaves the battle, but doesn't make it a defeat
    visit(room.Disconnected, &InGameManager::HandleDisconnect);
    visit(MultiplayerManager::OnMessageReceived(), &InGameManager::HandleMessageReceive);
}

void InGameManager::ListenToRoom()
{
    ForEachRoomEvent([this](auto& event, auto handler) { event.Add(this, handler); });
}

void InGameManager::StopListeningToRoom()
{
    ForEachRoomEvent([this](auto& event, auto handler) { event.Remove(this, handler); });
}

/// Removes everything that belongs to the player who has left the room, and shows a notice. Runs on all machines. The character itself
/// is still there: the engine removes it afterwards.
void InGameManager::HandlePlayerLeft(const RoomPlayer& leaver)
{
    auto& display = InGameUIManager::Instance();
    const auto entry = std::ranges::find(m_Players, leaver.Number, &Player::Number);
    if (entry != m_Players.end()) {    // otherwise, the player left before getting a character
        const auto character = entry->Character;
        if (IsMaster())
            PlayerController::Instance()->CleanupLeftPlayerFeatures(character->ViewId());    // the leaver's support units and weapons
        InGameUnitManager::Instance().Remove(character.Get());
        m_Players.erase(entry);
        const bool isWatched = PlayerCameraController::Instance().m_Target == CameraTargetOf(character);
        if (isWatched)    // the local player is dead
            FollowNextPlayer();
        m_OnPlayerLeft.Raise(*character);
    }
    display.RemovePlayerIndicator(leaver);
    const auto notice = FormatText(LanguageManager::Data().Multiplayer.QuickMessage.PlayerLeft, Multiplayer::NameOf(leaver));
    display.Chat().DisplayDirectQuickMessage(notice, Multiplayer::Chat::QuickMessageType::PlayerLeft);    // only on this machine
    AudioManager::PlaySound(Sound("WarningSound"));
}

/// Ends the match, because no other machine can continue it as the master.
void InGameManager::HandleMasterChanged(const RoomPlayer&)
{
    MultiplayerManager::ForceDisconnected = Multiplayer::ForceDisconnectedReason::HostLeft;
    RoomClient::Main().LeaveRoom();
    GameOver();    // now, without waiting until the server confirms that the player has left
}
}
