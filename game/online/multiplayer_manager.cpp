#include "game/online/multiplayer_manager.h"

#include "engine/core/utf8.h"
#include "engine/platform/device.h"
#include "engine/room/network_objects.h"
#include "engine/room/room_client.h"
#include "game/battle/in_game_manager.h"
#include "game/frame/device_log_manager.h"
#include "game/frame/dialog.h"
#include "game/frame/format.h"
#include "game/frame/global_data.h"
#include "game/frame/language_manager.h"
#include "game/frame/player_data_manager.h"
#include "game/frame/scene_loader.h"
#include "game/frame/social_manager.h"
#include "game/online/names.h"
#include "game/online/player_properties.h"
#include "game/online/properties.h"
#include "game/online/rate_limiter.h"
#include "game/online/room_rules.h"

namespace Korvane::Multiplayer {
namespace {
/// The events that players in a room send each other. The number 5 is reserved for the network ids of the battle's managers, which needn't
/// be sent as long as they are fixed.
enum EventCode : uint8_t { LoadSceneCode = 1, SyncGameCode, ChatCode, SetPlayerIDCode, SyncInGameReadyCode = 6 };

constexpr const char* RegionTokens[] = {"", "us", "kr", "ru", "eu", "sa", "in", "za", "au", "tr"};    // in the order of `Region`

constexpr float PingCheckSeconds = 5;    // how often the published ping is compared with the real one
constexpr int PingTolerance = 15;        // ms; smaller differences aren't published
constexpr float ColorCheckSeconds = 1;
constexpr float MetCheckSeconds = 15;    // interval of the checks that `CoAddMetUsers` makes

// Seconds between two events of the same kind, on average. A few may come faster; beyond that, they are ignored.
constexpr double MatchStartInterval = 10;    // otherwise a hostile master could keep the other players loading forever
constexpr double MessageInterval = 0.2;      // for each player
constexpr double ReadyInterval = 1;          // for each player, because the master answers each of these events

constexpr size_t MaxUserIdLength = 100;     // characters
constexpr size_t MaxMessageLength = 200;    // characters; the chat's text fields have the same limit

/// Sends the server the devices that are banned from the local player's rooms.
void SendBannedDevices()
{
    constexpr size_t MaxDevices = 400;    // the server refuses much longer lists
    auto devices = PlayerDataManager::SavedData().BannedDevices();
    if (devices.size() > MaxDevices)
        devices.erase(devices.begin(), devices.end() - MaxDevices);    // removes the oldest, which come first
    RoomClient::Main().SetBannedDevices(std::move(devices));
}
}

/// Sets up the connection to the room server: what this machine does when it connects, enters a room, receives an event, and so on.
void MultiplayerManager::OnSetUp()
{
    NetworkObjects::SetPool(nullptr);    // a battle sets one; until then, this machine doesn't create the objects of other players
    auto& client = RoomClient::Main();
    client.On.Custom.Add(this, &MultiplayerManager::HandleEvent);
    client.SetDevice(Device::IdForRoomServers());    // the server recognizes banned machines by this id
    client.On.Connected.Add(this, [] {
        if (PlayerDataManager::HasInstance())    // the profile contains the banned devices
            SendBannedDevices();
    });
    client.On.Disconnected.Add(this, &MultiplayerManager::HandleDisconnected);
    client.On.JoinedRoom.Add(this, [this] {
        const bool areProfileAndPerkKnown = PlayerDataManager::HasInstance() && GlobalData::ActivePerk;
        if (IsMultiplayer()) {
            PickColorInRoom();
            if (areProfileAndPerkKnown)
                PublishPlayer();
        }
        m_CoAddMetUsers.Stop();    // still runs for the previous room, if there was one
        m_CoAddMetUsers = Start(CoAddMetUsers());
    });
    client.On.PlayerLeft.Add(this, [](const RoomPlayer& player) {
        s_InGameReadyPlayers.erase(player.Number);
        RaiseIfEveryPlayerReady(RoomClient::Main().PlayerCount() - 1);    // the count still includes the player who leaves
    });
    Start(CoPublishPing());
    Start(CoAvoidSameColor());
}

void MultiplayerManager::OnQuit() { RoomClient::Main().Disconnect(); }

/// Lets the player know why the connection has ended: kicked, banned, or lost. Does nothing if this machine has ended the
/// connection itself.
void MultiplayerManager::HandleDisconnected(const std::string& cause)
{
    if (cause == RoomClient::DisconnectedByClient)
        return;
    Dialog::CloseQuestions();    // the player needn't decide any more, for example whether to leave the room
    const auto* kickMessage = FindKickMessage(cause);
    if (!kickMessage) {
        ForceDisconnected = ForceDisconnectedReason::ConnectionLost;    // the menus then show a message
        return;
    }
    const bool isInBattle = InGameManager::HasInstance();
    if (isInBattle)
        Dialog::Alert(*kickMessage);    // in the lobby, `ServerLobbyView` shows the message
}

std::string MultiplayerManager::GameAndVersion() { return "Korvane " + Device::GameVersion(); }

void MultiplayerManager::SetPlayerName(std::string_view name)
{
    PlayerName = Format::SanitizeText(name);
    RoomClient::Main().SetNickname(PlayerName);
}

bool MultiplayerManager::IsMultiplayer()
{
    const auto& client = RoomClient::Main();
    return !client.IsOffline() && client.IsInRoom();
}

bool MultiplayerManager::IsConnectedToServer()
{
    const auto& client = RoomClient::Main();
    return !client.IsOffline() && client.IsConnected();
}

/// Leaves the server, if the player is connected to one, and enters a room on this machine. Single play takes place in such a room.
void MultiplayerManager::SwitchToOfflineRoom()
{
    auto& client = RoomClient::Main();
    client.SetOffline(true);
    PlayerID = 0;                 // so the player gets the first spawn point
    ForceDisconnected.reset();    // otherwise the menus would still tell why the last connection to a server was lost
    UpdatePlayerCustomProperties();
    if (!client.IsInRoom())
        client.CreateRoom();
}

void MultiplayerManager::UpdatePlayerCustomProperties() { RoomClient::Main().SetPlayerProperties(CreatePlayerData()); }

void MultiplayerManager::BeginChangingEquipment()
{
    if (!IsMultiplayer())
        return;
    ReadyToPlay = RoomClient::Main().IsMaster();    // the master is always ready
    IsChangingEquipment = true;
    UpdatePlayerCustomProperties();
}

void MultiplayerManager::PublishPlayer()
{
    if (PlayerName.empty())
        PlayerName = Format::SanitizeText(SocialManager::GetUserNickname());
    if (RoomClient::Main().LocalPlayer().Nickname.empty())
        RoomClient::Main().SetNickname(PlayerName);
    UpdatePlayerCustomProperties();
}

void MultiplayerManager::SendChatMessage(Chat::MessageType type, const std::string& message)
{
    RoomClient::Main().SendEvent(ChatCode, {ToValue(type), Format::SanitizeText(message)}, To::All);
}

/// Returns the message for a player who was kicked or banned, or null if the connection has ended for another cause.
const std::string* MultiplayerManager::FindKickMessage(const std::string& cause)
{
    const auto& texts = LanguageManager::Data().Multiplayer.Message;
    if (cause == ClosingCause::Kicked)
        return &texts.Kicked;
    if (cause == ClosingCause::Banned)
        return &texts.Banned;
    return nullptr;
}

void MultiplayerManager::SetPlayerID(int player, int playerID) { RoomClient::Main().SendEvent(SetPlayerIDCode, {playerID}, player); }

void MultiplayerManager::SyncGame(GameMode mode, Difficulty difficulty)
{
    RoomClient::Main().SendEvent(SyncGameCode, {ToValue(mode), ToValue(difficulty)}, To::Others);
}

void MultiplayerManager::LoadScene(const std::string& scene) { RoomClient::Main().SendEvent(LoadSceneCode, {scene}, To::All); }

void MultiplayerManager::SyncInGameReady() { RoomClient::Main().SendEvent(SyncInGameReadyCode, {}, To::All); }

/// Handles an event from the player with the number `sender`. Only the master may send the events that start a match.
void MultiplayerManager::HandleEvent(uint8_t code, const ValueList& payload, int sender)
{
    const bool isFromMaster = sender == RoomClient::Main().MasterNumber();
    const bool startsMatch = code == LoadSceneCode || code == SyncGameCode || code == SetPlayerIDCode;
    if (startsMatch && !isFromMaster) {
        Log::Warning("Ignored an event that starts a match: player " + std::to_string(sender) + " is not the master");
        return;
    }
    // A manipulated master could start the next match while this player sees the victory, before the reward is paid.
    const bool isStillInBattle = InGameManager::HasInstance();
    if (startsMatch && isStillInBattle) {
        Log::Warning("Ignored an event that starts a match: this player is still in a battle");
        return;
    }
    switch (code) {
    case ChatCode: HandleChatMessage(payload, sender); break;
    case SyncGameCode: SetMatch(payload); break;
    case LoadSceneCode: StartMatch(payload.at(0).As<std::string>()); break;
    case SetPlayerIDCode: ReceivePlayerID(payload.at(0).As<int32_t>()); break;
    case SyncInGameReadyCode: HandleInGameReady(sender); break;
    default: break;
    }
}

/// Stores the id that the master has given this player for the next match. The id chooses the spawn point.
void MultiplayerManager::ReceivePlayerID(int playerID)
{
    if (playerID < 0 || playerID >= RoomRules::MaxRoomSize)
        throw Error("Invalid PlayerID: " + std::to_string(playerID));
    PlayerID = playerID;
}

/// Raises `OnMessageReceived` with the cleaned text. Ignores forged messages, and some of those that a player sends too quickly.
void MultiplayerManager::HandleChatMessage(const ValueList& payload, int sender)
{
    static std::map<int, RateLimiter> limiters;    // by the number of the player
    const auto type = static_cast<Chat::MessageType>(payload.at(0).As<int32_t>());
    const bool isForged = type == Chat::MessageType::System;    // each machine creates its own system messages
    if (isForged || !limiters[sender].TryAcquire(MessageInterval))
        return;
    const auto text = FirstCharacters(payload.at(1).As<std::string>(), MaxMessageLength);
    s_OnMessageReceived.Raise(type, sender, Format::SanitizeText(text));
}

/// Sets the mode and the difficulty of the next match to those in the payload, which the master has chosen. Throws an error if there is no
/// such mode or difficulty.
void MultiplayerManager::SetMatch(const ValueList& payload)
{
    const auto mode = static_cast<GameMode>(payload.at(0).As<int32_t>());
    const auto difficulty = static_cast<Difficulty>(payload.at(1).As<int32_t>());
    const bool isMode = std::ranges::count(EnumValues<GameMode>(), mode) > 0;
    const bool isDifficulty = std::ranges::count(EnumValues<Difficulty>(), difficulty) > 0 && difficulty != Difficulty::None;
    if (!isMode || !isDifficulty)
        throw Error("There is no such match: " + EnumName(mode) + ", " + EnumName(difficulty));
    GlobalData::Difficulty = difficulty;
    GlobalData::GameMode = mode;
    // The reward depends on the length and on the spawn speed, so they must be the same for all players.
    GlobalData::GameLength = GameLength::Standard;
    GlobalData::GameSpawnSpeed = GameSpawnSpeed::Normal;
}

/// Loads the battle's scene on this machine, because the master has started a match. Ignores starts that follow each other too quickly.
void MultiplayerManager::StartMatch(const std::string& scene)
{
    if (scene != GlobalData::GetSceneNameByGameMode(GlobalData::GameMode))
        throw Error("Ignored the start of a match: \"" + scene + "\" isn't the scene of " + EnumName(GlobalData::GameMode));
    static RateLimiter matchStarts;
    if (!matchStarts.TryAcquire(MatchStartInterval))
        return;
    ForceDisconnected.reset();    // forgets why the previous match was interrupted
    ReadyToPlay = false;          // the player has to confirm the next match again
    UpdatePlayerCustomProperties();
    ResetMultiplayerInGameFeatures();                                      // forgets who had loaded the previous match
    std::ranges::for_each(RoomClient::Main().Players(), CreateMetUser);    // so that the local player can report the others later
    Dialog::CloseQuestions();                                              // an open question would cover the battle
    SceneLoader::LoadScene(scene);
}

/// Records that the player with the number `sender` has loaded the battle. If all have, raises `OnEveryPlayerInGameReady`.
void MultiplayerManager::HandleInGameReady(int sender)
{
    static std::map<int, RateLimiter> limiters;    // by the number of the player; loading a battle takes longer than `ReadyInterval`
    const bool isRepeatedTooFast = !limiters[sender].TryAcquire(ReadyInterval);
    if (isRepeatedTooFast)
        return;    // a manipulated machine could slow down the game with such messages
    s_InGameReadyPlayers.insert(sender);
    s_OnPlayerInGameReady.Raise(sender);
    RaiseIfEveryPlayerReady(RoomClient::Main().PlayerCount());
}

/// Returns the names of the players who are still loading the battle: "Mira, Tom".
std::string MultiplayerManager::GetLoadingPlayerNames()
{
    std::string names;
    for (const RoomPlayer& player : RoomClient::Main().Players()) {
        if (!s_InGameReadyPlayers.contains(player.Number))
            names += (names.empty() ? "" : ", ") + NameOf(player);
    }
    return names;
}

void MultiplayerManager::RaiseIfEveryPlayerReady(int playerCount)
{
    if (playerCount > 0 && static_cast<int>(s_InGameReadyPlayers.size()) >= playerCount)
        s_OnEveryPlayerInGameReady.Raise();
}

/// Publishes the local player's ping again when it has changed. The master's `PositionExtrapolator` needs it.
Routine MultiplayerManager::CoPublishPing()
{
    auto& client = RoomClient::Main();
    for (;;) {
        co_await RealSeconds(PingCheckSeconds);
        const int published = ReadProperty<int>(client.LocalPlayer().Properties, "Ping");
        const bool isUnpublished = published == 0;
        const bool hasChanged = std::abs(client.Ping() - published) > PingTolerance;
        if (IsMultiplayer() && (isUnpublished || hasChanged))
            client.SetPlayerProperties({{"Ping", client.Ping()}});
    }
}

/// Picks another color in the lobby if the local player has to leave the present one to somebody else, at two checks in a row: another
/// player may only be trying that color. Doesn't answer each change of a color: a hostile program could change its color so often that the
/// server would throw this player out for sending too much.
Routine MultiplayerManager::CoAvoidSameColor()
{
    bool hadToLeaveColor = false;    // at the previous check
    for (;;) {
        co_await RealSeconds(ColorCheckSeconds);
        const bool isInBattle = InGameManager::HasInstance();    // there, all players keep their colors
        const bool mustLeaveColor = IsMultiplayer() && !isInBattle && MustLeaveColor();
        const bool changesColor = mustLeaveColor && hadToLeaveColor;
        if (changesColor) {
            PickColorInRoom();
            UpdatePlayerCustomProperties();
        }
        hadToLeaveColor = mustLeaveColor && !changesColor;    // the new color, too, is only left after two checks
    }
}

/// Adds the players who stay in the room for a while, that is, who are present at two checks in a row, to the list of met players.
Routine MultiplayerManager::CoAddMetUsers()
{
    std::set<int> playersBefore;
    while (IsMultiplayer()) {
        std::set<int> playersNow;
        for (const RoomPlayer& player : RoomClient::Main().Players()) {
            playersNow.insert(player.Number);
            if (playersBefore.contains(player.Number))
                CreateMetUser(player);    // changes nothing for the local player and for players who were added before
        }
        playersBefore = std::move(playersNow);
        co_await RealSeconds(MetCheckSeconds);
    }
}

/// Adds another player to the list of met players, from which the local player can choose someone to report, even after the match.
void MultiplayerManager::CreateMetUser(const RoomPlayer& player)
{
    if (player.Number == RoomClient::Main().LocalPlayer().Number)
        return;
    MetUser user;
    user.ServerName = ServerName;    // the name of the room
    const auto id = ReadProperty<std::string>(player.Properties, "ID");
    user.ID = FirstCharacters(id, MaxUserIdLength);    // the server only limits the lengths of the nickname and the device
    user.Nickname = player.Nickname;
    user.DeviceUID = player.Device;
    user.PerkType = ReadProperty<PerkType>(player.Properties, "PerkType");
    user.PerkTier = ReadProperty<uint8_t>(player.Properties, "PerkTier");
    user.PerkLevel = ReadProperty<uint8_t>(player.Properties, "PerkLevel");
    DeviceLogManager::Instance().AddMetUser(std::move(user));
}

void MultiplayerManager::AddBannedUser(const std::string& nickname, const std::string& device)
{
    PlayerDataManager::SavedData().BanUser(nickname, device);
    PlayerDataManager::Instance().Save();
    SendBannedDevices();
}

void MultiplayerManager::RemoveBannedUser(const std::string& device)
{
    PlayerDataManager::SavedData().UnbanUser(device);
    PlayerDataManager::Instance().Save();
    SendBannedDevices();
}

std::string MultiplayerManager::GetRegionToken(Region region)
{
    const auto index = static_cast<size_t>(region);
    if (index < std::size(RegionTokens))
        return RegionTokens[index];
    Log::Warning("Invalid Region: " + EnumName(region));
    return "";
}
}
