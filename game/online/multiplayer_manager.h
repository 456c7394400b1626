#pragma once

#include "engine/room/room_info.h"
#include "game/frame/singletons.h"
#include "game/kinds/chat.h"
#include "game/kinds/difficulty.h"
#include "game/kinds/game_mode.h"
#include "game/kinds/perk_type.h"
#include "game/kinds/region.h"

#include <set>

namespace Korvane::Multiplayer {
enum class ForceDisconnectedReason : int32_t { HostLeft = 0, ConnectionLost };

/// What the players of a room tell each other outside the battle itself: who they are, chat messages, which match starts, and who has
/// loaded it. Only the master starts a match for the others.
class MultiplayerManager : public PersistentManager<MultiplayerManager> {
public:
    /// Whether the player is in a room on a server. The offline room of single play doesn't count.
    static bool IsMultiplayer();
    /// Leaves the server and enters the offline room that single play needs.
    static void SwitchToOfflineRoom();

    /// "Korvane 1.0.0". Only players with the same version meet.
    static std::string GameAndVersion();
    /// Sanitizes and publishes the name of the player at this machine.
    static void SetPlayerName(std::string_view name);

    inline static std::string ServerName;    // name of the room
    inline static std::string PlayerName;    // as published
    inline static int PlayerID = 0;          // from 0; chooses the player's spawn point in the match
    inline static bool ReadyToPlay = false;
    inline static bool IsChangingEquipment = false;
    inline static bool GameOver = false;    // the player returns from a match, so the lobby keeps its chat
    /// Whether the current match, or the last one, is played in a room on a server. Stays true if the room closes during the match.
    inline static bool IsMultiplayerMatch = false;
    /// Why the last match was interrupted, if it was. The menus show it once.
    inline static std::optional<ForceDisconnectedReason> ForceDisconnected;

    /// Everything that other players can see of the player at this machine.
    static PropertyTable CreatePlayerData();
    /// Publishes `CreatePlayerData`.
    static void UpdatePlayerCustomProperties();
    /// Shows the others that the player is choosing equipment. A guest has to press "Ready" again afterwards.
    static void BeginChangingEquipment();
    /// Publishes `CreatePlayerData`, and the player's name if the room doesn't have it yet.
    static void PublishPlayer();

    static void SendChatMessage(Chat::MessageType type, const std::string& message);
    /// Raised for the messages of all players, this one too. The text is sanitized, and the type is never `System`.
    static Chat::ChatEvent& OnMessageReceived() { return s_OnMessageReceived; }

    /// `cause`: why the server closed the connection. Returns the message for a player whom the host has kicked or banned, else null.
    static const std::string* FindKickMessage(const std::string& cause);

    // The start of a match: the host calls the first three, in this order.
    /// `player` is the number in the room, `playerID` becomes the player's `PlayerID`.
    static void SetPlayerID(int player, int playerID);
    static void SyncGame(GameMode mode, Difficulty difficulty);
    static void LoadScene(const std::string& scene);
    /// Tells everybody that this machine has loaded the battle.
    static void SyncInGameReady();
    /// Raised when a player has loaded the battle, with the player's number in the room.
    static Event<int>& OnPlayerInGameReady() { return s_OnPlayerInGameReady; }
    /// Names of the players who are still loading the battle: "Mira, Tom".
    static std::string GetLoadingPlayerNames();
    /// Raised when all players who are still in the room have loaded the battle.
    static Event<>& OnEveryPlayerInGameReady() { return s_OnEveryPlayerInGameReady; }
    /// Forgets who has loaded the battle. Called before the next match.
    static void ResetMultiplayerInGameFeatures() { s_InGameReadyPlayers.clear(); }

    // The players who can't enter the rooms of the player at this machine. The list is saved in the profile and sent to the server only.
    static void AddBannedUser(const std::string& nickname, const std::string& device);
    static void RemoveBannedUser(const std::string& device);

    /// The region's key in `RoomServices::Servers`; empty for `Region::Automatic`.
    static std::string GetRegionToken(Region region);

private:
    void OnSetUp() override;
    void OnQuit() override;
    void HandleDisconnected(const std::string& cause);
    void HandleEvent(uint8_t code, const ValueList& payload, int sender);
    static void RaiseIfEveryPlayerReady(int playerCount);
    static Routine CoPublishPing();
    static Routine CoLogMetUsers();
    static void CreateMetUser(const RoomPlayer& player);

    inline static Chat::ChatEvent s_OnMessageReceived;
    inline static Event<> s_OnEveryPlayerInGameReady;
    inline static Event<int> s_OnPlayerInGameReady;
    inline static std::set<int> s_InGameReadyPlayers;    // numbers of those who have loaded the battle
    RoutineHandle m_CoLogMetUsers;
};
}
