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
enum class ForceDisconnectedReason : int32_t { HostLeft = 0, LineLost };

/// What friends in a room tell each other beside the battle itself: who they are, what they say, which match begins,
/// who is ready for it. Only the master leads the others into a match.
class MultiplayerManager : public PersistentManager<MultiplayerManager> {
public:
    /// In a room with others, or one that others may join. Single play has a room too, which doesn't count.
    static bool IsMultiplayer();
    /// Leaves the server and opens the room of one that single play needs.
    static void PlayAlone();

    /// "Korvane 1.0.0". Players of other versions are never met.
    static std::string GameAndVersion();
    /// How the others read him from now on, cleaned.
    static void SetPlayerName(std::string_view name);

    inline static std::string ServerName;    // the room's
    inline static std::string PlayerName;    // as others read it
    inline static int PlayerID = 0;          // his place in the running match, from 0
    inline static bool ReadyToPlay = false;
    inline static bool IsChangingEquipment = false;
    inline static bool GameOver = false;
    /// The running match, or the last one, is played with friends; it stays so when their room is gone.
    inline static bool IsMatchShared = false;
    /// Why the last battle was ended from outside, if it was: the menus tell the player.
    inline static std::optional<ForceDisconnectedReason> ForceDisconnected;

    // What all others see of the player at this machine, always published whole.
    static PropertyTable CreatePlayerData();
    static void UpdatePlayerCustomProperties();
    /// He shops or chooses weapons. In a room, a guest isn't ready until he is back in the lobby.
    static void BeginChangingEquipment();
    /// Both that and his name, if he has none in the room yet. Before others look at him.
    static void IntroducePlayer();

    static void SendChatMessage(Chat::MessageType type, const std::string& message);
    /// Cleaned, and never of the kind `System`.
    static Chat::ChatEvent& OnMessageReceived() { return s_OnMessageReceived; }

    /// What to tell a player whose line was lost with this cause because the host has sent him away; else null.
    static const std::string* WhySentAway(const std::string& cause);

    // The way into a match, in this order.
    static void SetPlayerID(int player, int playerID);
    static void SyncGame(GameMode mode, Difficulty difficulty);
    static void LoadScene(const std::string& scene);
    /// This machine's battle stands.
    static void SyncInGameReady();
    /// One's does, by his number in the room.
    static Event<int>& OnPlayerInGameReady() { return s_OnPlayerInGameReady; }
    /// Whose doesn't, by their names: "Mira, Tom".
    static std::string NameLoadingPlayers();
    /// Everybody's does. Who leaves meanwhile isn't waited for.
    static Event<>& OnEveryPlayerInGameReady() { return s_OnEveryPlayerInGameReady; }
    /// Before the next match.
    static void ResetMultiplayerInGameFeatures() { s_InGameReadyPlayers.clear(); }

    // The host's list of those whom he doesn't want to meet; it is saved with his profile and told to the server alone.
    static void AddBannedUser(const std::string& nickname, const std::string& device);
    static void RemoveBannedUser(const std::string& device);

    /// The region as servers call it; empty lets them choose.
    static std::string GetRegionToken(Region region);

private:
    void OnSetUp() override;
    void OnQuit() override;
    void HandleEvent(uint8_t code, const ValueList& payload, int sender);
    static void CheckEveryPlayerReady(int players);
    static Routine CoPublishPing();
    static Routine CoMeetPlayers();
    static void CreateMetUser(const RoomPlayer& player);

    inline static Chat::ChatEvent s_OnMessageReceived;
    inline static Event<> s_OnEveryPlayerInGameReady;
    inline static Event<int> s_OnPlayerInGameReady;
    inline static std::set<int> s_InGameReadyPlayers;    // by their numbers in the room
    RoutineHandle m_CoMeetPlayers;
};
}
