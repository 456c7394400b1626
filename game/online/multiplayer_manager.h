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

/// Exchanges messages between the players of a room outside the battle itself: their properties, chat messages, the start of a match, and
/// who has loaded it. Only the master of the room can start a match.
class MultiplayerManager : public PersistentManager<MultiplayerManager> {
public:
    /// Whether the local player is in a room on a server. The offline room of single play doesn't count.
    static bool IsMultiplayer();
    /// Whether the local player is connected to a server, in a room or not. `RoomClient::IsConnected` is also true in single play.
    static bool IsConnectedToServer();
    /// Leaves the server and enters the offline room that single play needs.
    static void SwitchToOfflineRoom();

    /// Returns the text that a server uses to separate players of different versions: "Korvane 1.0.0".
    static std::string GameAndVersion();
    /// Sanitizes and publishes the local player's name.
    static void SetPlayerName(std::string_view name);

    inline static std::string ServerName;    // name of the room
    inline static std::string PlayerName;    // the local player's name, as the other players see it
    inline static int PlayerID = 0;          // from 0; chooses the player's spawn point in the match
    inline static bool ReadyToPlay = false;
    inline static bool IsChangingEquipment = false;
    inline static bool GameOver = false;    // true after a match, until the lobby is open again; the lobby then keeps its chat messages
    /// Whether the current match, or the last one, began in a room on a server. Stays true if the player is disconnected during the match.
    inline static bool IsMultiplayerMatch = false;
    /// Why the last match was interrupted; empty if it wasn't. The menus show the reason once.
    inline static std::optional<ForceDisconnectedReason> ForceDisconnected;

    /// Returns the properties that the local player publishes: everything that the other players' machines know about this player.
    static PropertyTable CreatePlayerData();
    /// Publishes the properties that `CreatePlayerData` returns.
    static void UpdatePlayerCustomProperties();
    /// Shows the other players that the local player is choosing equipment. Unless the player is the master, also cancels `ReadyToPlay`.
    static void BeginChangingEquipment();
    /// Publishes the properties that `CreatePlayerData` returns, and the local player's name if the room doesn't have it yet.
    static void PublishPlayer();

    static void SendChatMessage(Chat::MessageType type, const std::string& message);
    /// Raised for the messages of every player, including the local player. The text is sanitized, and the type is never `System`.
    static Chat::ChatEvent& OnMessageReceived() { return s_OnMessageReceived; }

    /// Returns the message for a local player who was kicked or banned, or null if the connection has ended for another cause.
    static const std::string* FindKickMessage(const std::string& cause);

    // To start a match, the master calls `SetPlayerID`, `SyncGame` and `LoadScene`, in this order.
    /// Sets `PlayerID` on the machine of the player who has the number `player` in the room.
    static void SetPlayerID(int player, int playerID);
    /// Sets the mode and the difficulty of the match on the machines of the other players.
    static void SyncGame(GameMode mode, Difficulty difficulty);
    /// Loads the scene of the battle on the machines of all players.
    static void LoadScene(const std::string& scene);
    /// Tells all players that this machine has loaded the battle.
    static void SyncInGameReady();
    /// Raised when a player has loaded the battle, with the player's number in the room.
    static Event<int>& OnPlayerInGameReady() { return s_OnPlayerInGameReady; }
    /// Returns the names of the players who are still loading the battle: "Mira, Tom".
    static std::string GetLoadingPlayerNames();
    /// Raised when all players who are still in the room have loaded the battle.
    static Event<>& OnEveryPlayerInGameReady() { return s_OnEveryPlayerInGameReady; }
    /// Forgets who has loaded the battle. Called before the next match.
    static void ResetMultiplayerInGameFeatures() { s_InGameReadyPlayers.clear(); }

    /// Bans a player from all rooms whose master is the local player. The profile stores the list of banned players.
    static void AddBannedUser(const std::string& nickname, const std::string& device);
    static void RemoveBannedUser(const std::string& device);

    /// Returns the region's key in `RoomServices::Servers`, or an empty text for `Region::Automatic`.
    static std::string GetRegionToken(Region region);

private:
    void OnSetUp() override;
    void OnQuit() override;
    void HandleDisconnected(const std::string& cause);
    void HandleEvent(uint8_t code, const ValueList& payload, int sender);
    static void HandleChatMessage(const ValueList& payload, int sender);
    static void SetMatch(const ValueList& payload);
    static void ReceivePlayerID(int playerID);
    static void StartMatch(const std::string& scene);
    static void HandleInGameReady(int sender);
    static void RaiseIfEveryPlayerReady(int playerCount);
    static Routine CoPublishPing();
    static Routine CoAvoidSameColor();
    static Routine CoAddMetUsers();
    static void CreateMetUser(const RoomPlayer& player);

    inline static Chat::ChatEvent s_OnMessageReceived;
    inline static Event<> s_OnEveryPlayerInGameReady;
    inline static Event<int> s_OnPlayerInGameReady;
    inline static std::set<int> s_InGameReadyPlayers;    // numbers of the players who have loaded the battle
    RoutineHandle m_CoAddMetUsers;
};
}
