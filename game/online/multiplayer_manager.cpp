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
#include "game/online/properties.h"
#include "game/online/rate_limiter.h"
#include "game/online/room_rules.h"

namespace Korvane::Multiplayer {
namespace {
/// The events that players in a room send each other.
enum EventCode : uint8_t { LoadSceneCode = 1, SyncGameCode, ChatCode, SetPlayerIDCode, SyncInGameReadyCode = 6 };

constexpr std::string_view DisconnectedByClient = "DisconnectByClient";    // the cause that `RoomClient::Disconnect` gives

constexpr const char* RegionTokens[] = {"", "us", "kr", "ru", "eu", "sa", "in", "za", "au", "tr"};    // in the order of `Region`

constexpr float PingCheckSeconds = 5;    // how often the published ping is compared with the real one
constexpr int PingTolerance = 15;        // ms; smaller differences aren't published
constexpr float MetCheckSeconds = 15;    // whoever is in the room at two checks in a row counts as met

// Average seconds between two events of the same kind. If they come faster, some are ignored.
constexpr double MatchStartInterval = 10;    // otherwise the host could keep the others loading
constexpr double MessageInterval = 0.2;      // for each player
constexpr double ReadyInterval = 1;          // for each player, because the host answers each of these events

constexpr size_t MaxUserIdLength = 100;     // characters
constexpr size_t MaxMessageLength = 200;    // characters; the chat's text fields have the same limit

/// Tells the server which devices it must keep out of this player's rooms.
void SendBannedDevices()
{
    constexpr size_t MaxDevices = 400;    // only the newest are sent, since the server refuses much longer lists
    auto devices = PlayerDataManager::SavedData().BannedDevices();
    devices.erase(devices.begin(), devices.end() - static_cast<std::ptrdiff_t>(std::min(devices.size(), MaxDevices)));
    RoomClient::Main().KeepOut(std::move(devices));
}
}

void MultiplayerManager::OnSetUp()
{
    NetworkObjects::SetPool(nullptr);    // outside a battle, the objects of other players aren't created on this machine
    auto& client = RoomClient::Main();
    client.On.Custom.Add(this, &MultiplayerManager::HandleEvent);
    client.SetDevice(Device::PublicId());
    client.On.Connected.Add(this, [] {
        if (PlayerDataManager::HasInstance())
            SendBannedDevices();
    });
    client.On.Disconnected.Add(this, &MultiplayerManager::HandleDisconnected);
    client.On.JoinedRoom.Add(this, [this] {
        if (IsMultiplayer() && PlayerDataManager::HasInstance() && GlobalData::ActivePerk)    // without a perk, the profile isn't ready yet
            PublishPlayer();
        m_CoLogMetUsers.Stop();
        m_CoLogMetUsers = Start(CoLogMetUsers());
    });
    client.On.PlayerLeft.Add(this, [](const RoomPlayer& player) {
        s_InGameReadyPlayers.erase(player.Number);
        RaiseIfEveryPlayerReady(RoomClient::Main().PlayerCount() - 1);    // the count still includes the player who leaves
    });
    Start(CoPublishPing());
}

void MultiplayerManager::OnQuit() { RoomClient::Main().Disconnect(); }

void MultiplayerManager::HandleDisconnected(const std::string& cause)
{
    if (cause == DisconnectedByClient)
        return;
    Dialog::WithdrawQuestion();    // such as whether to leave the room
    const auto* kickMessage = FindKickMessage(cause);
    if (!kickMessage)
        ForceDisconnected = ForceDisconnectedReason::ConnectionLost;    // the next match resets it
    else if (InGameManager::HasInstance() && Dialog::HasInstance())     // outside a battle, the lobby shows the message
        Dialog::Alert(*kickMessage);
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

void MultiplayerManager::SwitchToOfflineRoom()
{
    auto& client = RoomClient::Main();
    if (!client.IsOffline()) {
        client.Disconnect();
        client.SetOffline(true);
    }
    PlayerID = 0;
    ForceDisconnected.reset();
    UpdatePlayerCustomProperties();
    if (!client.IsInRoom())
        client.CreateRoom();
}

void MultiplayerManager::UpdatePlayerCustomProperties() { RoomClient::Main().SetPlayerProperties(CreatePlayerData()); }

void MultiplayerManager::BeginChangingEquipment()
{
    if (!IsMultiplayer())
        return;
    ReadyToPlay = RoomClient::Main().IsMaster();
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

const std::string* MultiplayerManager::FindKickMessage(const std::string& cause)
{
    const auto& texts = LanguageManager::Data().Multiplayer.Message;
    if (cause == ClosingCause::SentAway)
        return &texts.Kicked;
    if (cause == ClosingCause::KeptOut)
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

void MultiplayerManager::HandleEvent(uint8_t code, const ValueList& payload, int sender)
{
    const bool isFromMaster = sender == RoomClient::Main().MasterNumber();
    if (!isFromMaster && (code == LoadSceneCode || code == SyncGameCode || code == SetPlayerIDCode)) {
        Log::Warning("Player " + std::to_string(sender) + " is not the master and can't lead into a match.");
        return;
    }
    switch (code) {
    case ChatCode: {
        static std::map<int, RateLimiter> limiters;    // by the sender's number
        const auto type = static_cast<Chat::MessageType>(payload.at(0).As<int32_t>());
        if (type != Chat::MessageType::System && limiters[sender].TryAcquire(MessageInterval))
            s_OnMessageReceived.Raise(type, sender,
                                      Format::SanitizeText(FirstCharacters(payload.at(1).As<std::string>(), MaxMessageLength)));
        break;
    }
    case SyncGameCode: {
        const auto mode = static_cast<GameMode>(payload.at(0).As<int32_t>());
        const auto difficulty = static_cast<Difficulty>(payload.at(1).As<int32_t>());
        if (std::ranges::count(EnumValues<GameMode>(), mode) == 0 || std::ranges::count(EnumValues<Difficulty>(), difficulty) == 0 ||
            difficulty == Difficulty::None)
            throw Error("There is no such match: " + EnumName(mode) + ", " + EnumName(difficulty));
        GlobalData::Difficulty = difficulty;
        GlobalData::GameMode = mode;
        GlobalData::GameLength = GameLength::Standard;    // as on the host's machine, since the reward depends on it
        GlobalData::GameSpawnSpeed = GameSpawnSpeed::Normal;
        break;
    }
    case LoadSceneCode: {
        const auto& scene = payload.at(0).As<std::string>();
        if (scene != GlobalData::GetSceneNameByGameMode(GlobalData::GameMode))
            throw Error("The host leads to \"" + scene + "\", where " + EnumName(GlobalData::GameMode) + " isn't fought");
        static RateLimiter matchStarts;
        if (!matchStarts.TryAcquire(MatchStartInterval))
            break;
        ForceDisconnected.reset();
        ReadyToPlay = false;    // for the match after this one
        UpdatePlayerCustomProperties();
        ResetMultiplayerInGameFeatures();    // the lobby does it too, but the player may come straight from the last match's result
        std::ranges::for_each(RoomClient::Main().Players(), CreateMetUser);
        Dialog::WithdrawQuestion();    // otherwise it would cover the battle
        SceneLoader::LoadScene(scene);
        break;
    }
    case SetPlayerIDCode: {
        const int place = payload.at(0).As<int32_t>();
        if (place < 0 || place >= RoomRules::MostPlayers)
            throw Error("There is no place " + std::to_string(place) + " in a match");
        PlayerID = place;
        break;
    }
    case SyncInGameReadyCode: {
        static std::map<int, RateLimiter> limiters;    // by the sender's number
        if (!limiters[sender].TryAcquire(ReadyInterval))
            break;
        s_InGameReadyPlayers.insert(sender);
        s_OnPlayerInGameReady.Raise(sender);
        RaiseIfEveryPlayerReady(RoomClient::Main().PlayerCount());
        break;
    }
    default: break;
    }
}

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

/// Keeps the published ping up to date. The master's `PositionExtrapolator` needs it.
Routine MultiplayerManager::CoPublishPing()
{
    auto& client = RoomClient::Main();
    for (;;) {
        co_await RealSeconds(PingCheckSeconds);
        const int published = ReadProperty<int>(client.LocalPlayer().Properties, "Ping");    // 0: it wasn't known yet
        if (IsMultiplayer() && (published == 0 || std::abs(client.Ping() - published) > PingTolerance))
            client.SetPlayerProperties({{"Ping", client.Ping()}});
    }
}

/// Records whoever stays in the room for a while. Players who only look in briefly are left out.
Routine MultiplayerManager::CoLogMetUsers()
{
    std::set<int> playersBefore;
    while (IsMultiplayer()) {
        std::set<int> playersNow;
        for (const RoomPlayer& player : RoomClient::Main().Players()) {
            playersNow.insert(player.Number);
            if (playersBefore.contains(player.Number))
                CreateMetUser(player);
        }
        playersBefore = std::move(playersNow);
        co_await RealSeconds(MetCheckSeconds);
    }
}

/// Adds the player to the device log, from which players can be reported even after they have left.
void MultiplayerManager::CreateMetUser(const RoomPlayer& player)
{
    if (player.Number == RoomClient::Main().LocalPlayer().Number)
        return;
    MetUser user;
    user.ServerName = ServerName;
    user.ID = FirstCharacters(ReadProperty<std::string>(player.Properties, "ID"), MaxUserIdLength);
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
