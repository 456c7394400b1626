#include "game/online/multiplayer_manager.h"

#include "engine/platform/device.h"
#include "engine/room/room_client.h"
#include "game/frame/device_log_manager.h"
#include "game/frame/format.h"
#include "game/frame/global_data.h"
#include "game/frame/player_data_manager.h"
#include "game/frame/scene_loader.h"
#include "game/frame/social_manager.h"

namespace Korvane::Multiplayer {
namespace {
/// The game's own events in a room.
enum EventCode : uint8_t { LoadSceneCode = 1, SyncGameCode, ChatCode, SetPlayerIDCode, SyncInGameReadyCode = 6 };

constexpr const char* RegionTokens[] = {"", "us", "kr", "ru", "eu", "sa", "in", "za", "au", "tr"};

template <class T>
T Property(const RoomPlayer& player, std::string_view key)
{
    const auto found = player.Properties.find(key);
    const auto* value = found == player.Properties.end() ? nullptr : found->second.If<StoredAs<T>>();
    return value ? static_cast<T>(*value) : T();
}
}

void MultiplayerManager::OnSetUp()
{
    auto& client = RoomClient::Main();
    client.On.Custom.Add(this, &MultiplayerManager::HandleEvent);
    client.On.JoinedRoom.Add(this, [] {
        if (IsMultiplayer() && PlayerDataManager::HasInstance() && GlobalData::ActivePerk)    // else he has no profile yet
            IntroducePlayer();
    });
    client.On.PlayerLeft.Add(this, [](const RoomPlayer& player) {
        s_InGameReadyPlayers.erase(player.Number);
        CheckEveryPlayerReady(RoomClient::Main().PlayerCount() - 1);    // he still counts while he leaves
    });
}

bool MultiplayerManager::IsMultiplayer()
{
    const auto& client = RoomClient::Main();
    return !client.IsOffline() && client.IsInRoom();
}

void MultiplayerManager::PlayAlone()
{
    auto& client = RoomClient::Main();
    if (!client.IsOffline()) {
        client.Disconnect();
        client.SetOffline(true);
    }
    UpdatePlayerCustomProperties();
    if (!client.IsInRoom())
        client.CreateRoom();
}

void MultiplayerManager::UpdatePlayerCustomProperties() { RoomClient::Main().SetPlayerProperties(CreatePlayerData()); }

void MultiplayerManager::IntroducePlayer()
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

void MultiplayerManager::SetPlayerID(int player, int playerID)
{
    RoomClient::Main().SendEvent(SetPlayerIDCode, {playerID}, player);
}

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
        const auto type = static_cast<Chat::MessageType>(payload.at(0).As<int32_t>());
        if (type != Chat::MessageType::System)
            s_OnMessageReceived.Raise(type, sender, Format::SanitizeText(payload.at(1).As<std::string>()));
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
        break;
    }
    case LoadSceneCode: SceneLoader::LoadScene(payload.at(0).As<std::string>()); break;
    case SetPlayerIDCode: PlayerID = payload.at(0).As<int32_t>(); break;
    case SyncInGameReadyCode:
        s_InGameReadyPlayers.insert(sender);
        CheckEveryPlayerReady(RoomClient::Main().PlayerCount());
        break;
    default: break;
    }
}

void MultiplayerManager::CheckEveryPlayerReady(int players)
{
    if (players > 0 && static_cast<int>(s_InGameReadyPlayers.size()) >= players)
        s_OnEveryPlayerInGameReady.Raise();
}

void MultiplayerManager::CreateMetUser(const RoomPlayer& player)
{
    if (player.Number == RoomClient::Main().LocalPlayer().Number)
        return;
    MetUser user;
    user.ServerName = ServerName;
    user.ID = Property<std::string>(player, "ID");
    user.Nickname = player.Nickname;
    user.Email = Property<std::string>(player, "Email");
    user.DeviceUID = Property<std::string>(player, "DeviceUID");
    user.PerkType = Property<PerkType>(player, "PerkType");
    user.PerkTier = Property<uint8_t>(player, "PerkTier");
    user.PerkLevel = Property<uint8_t>(player, "PerkLevel");
    DeviceLogManager::Instance().AddMetUser(std::move(user));
}

void MultiplayerManager::AddBannedUser(const std::string& nickname, const std::string& deviceUID)
{
    auto& profile = PlayerDataManager::SavedData();
    if (PlayerData::IsBanned(profile.GetSerializedBannedUsers(), deviceUID)) {
        Log::Warning(deviceUID + " is already banned.");
        return;
    }
    profile.BanUser(nickname, deviceUID);
    PlayerDataManager::Instance().Save();
}

void MultiplayerManager::RemoveBannedUser(const std::string& deviceUID)
{
    auto& profile = PlayerDataManager::SavedData();
    if (!PlayerData::IsBanned(profile.GetSerializedBannedUsers(), deviceUID)) {
        Log::Warning(deviceUID + " is not banned UID.");
        return;
    }
    profile.UnbanUser(deviceUID);
    PlayerDataManager::Instance().Save();
}

bool MultiplayerManager::IsBannedFromServer(const std::string& serializedBannedUsers)
{
    return PlayerData::IsBanned(serializedBannedUsers, Device::PublicId());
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
