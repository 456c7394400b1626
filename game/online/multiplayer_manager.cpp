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
#include "game/online/pace.h"
#include "game/online/properties.h"
#include "game/online/room_rules.h"

namespace Korvane::Multiplayer {
namespace {
/// The game's own events in a room.
enum EventCode : uint8_t { LoadSceneCode = 1, SyncGameCode, ChatCode, SetPlayerIDCode, SyncInGameReadyCode = 6 };

constexpr std::string_view OwnWish = "DisconnectByClient";    // the cause of a lost line that is no accident

constexpr const char* RegionTokens[] = {"", "us", "kr", "ru", "eu", "sa", "in", "za", "au", "tr"};

constexpr float PingSeconds = 5;             // between two looks at the own one
constexpr int PingSlack = 15;                // ms that the others needn't know
constexpr float StaySeconds = 15;            // who goes earlier has only looked in
constexpr double SecondsPerMatch = 10;       // or a host could keep the others loading
constexpr double SecondsPerMessage = 0.2;    // of one player; some more at once
constexpr double SecondsPerLoading = 1;      // the host answers each word that a battle stands
constexpr size_t LongestFact = 100;          // characters that are remembered of what somebody says of himself
constexpr size_t LongestMessage = 200;       // characters, as the fields for it allow

/// The server keeps them out of the rooms that this player hosts.
void TellBannedUsers()
{
    constexpr size_t Most = 400;    // the newest ones; no server takes a much longer list
    auto devices = PlayerDataManager::SavedData().BannedDevices();
    devices.erase(devices.begin(), devices.end() - static_cast<std::ptrdiff_t>(std::min(devices.size(), Most)));
    RoomClient::Main().KeepOut(std::move(devices));
}
}

void MultiplayerManager::OnSetUp()
{
    NetworkObjects::SetPool(nullptr);    // until a battle brings its own, what others make stays out
    auto& client = RoomClient::Main();
    client.On.Custom.Add(this, &MultiplayerManager::HandleEvent);
    client.SetDevice(Device::PublicId());
    client.On.Connected.Add(this, [] {
        if (PlayerDataManager::HasInstance())
            TellBannedUsers();
    });
    client.On.Disconnected.Add(this, [](const std::string& cause) {
        if (cause == OwnWish)
            return;
        Dialog::WithdrawQuestion();    // such as whether to leave
        if (const auto* why = WhySentAway(cause)) {
            if (InGameManager::HasInstance() && Dialog::HasInstance())    // the lobby says it by itself
                Dialog::Alert(*why);
            return;
        }
        ForceDisconnected = ForceDisconnectedReason::LineLost;    // a battle that ends with it says so
    });
    client.On.JoinedRoom.Add(this, [this] {
        if (IsMultiplayer() && PlayerDataManager::HasInstance() && GlobalData::ActivePerk)    // else he has no profile yet
            IntroducePlayer();
        m_CoMeetPlayers.Stop();
        m_CoMeetPlayers = Start(CoMeetPlayers());
    });
    client.On.PlayerLeft.Add(this, [](const RoomPlayer& player) {
        s_InGameReadyPlayers.erase(player.Number);
        CheckEveryPlayerReady(RoomClient::Main().PlayerCount() - 1);    // he still counts while he leaves
    });
    Start(CoPublishPing());
}

void MultiplayerManager::OnQuit() { RoomClient::Main().Disconnect(); }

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

void MultiplayerManager::PlayAlone()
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

const std::string* MultiplayerManager::WhySentAway(const std::string& cause)
{
    const auto& texts = LanguageManager::Data().Multiplayer.Message;
    return cause == ClosingCause::SentAway ? &texts.Kicked : cause == ClosingCause::KeptOut ? &texts.Banned : nullptr;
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
        static std::map<int, Pace> paces;
        const auto type = static_cast<Chat::MessageType>(payload.at(0).As<int32_t>());
        const auto text = Format::SanitizeText(payload.at(1).As<std::string>());
        if (type != Chat::MessageType::System && paces[sender].Take(SecondsPerMessage))
            s_OnMessageReceived.Raise(type, sender, std::string(FirstCharacters(text, LongestMessage)));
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
        GlobalData::GameLength = GameLength::Standard;    // as the host: it decides on the reward
        GlobalData::GameSpawnSpeed = GameSpawnSpeed::Normal;
        break;
    }
    case LoadSceneCode: {
        const auto& scene = payload.at(0).As<std::string>();
        if (scene != GlobalData::GetSceneNameByGameMode(GlobalData::GameMode))
            throw Error("The host leads to \"" + scene + "\", where " + EnumName(GlobalData::GameMode) + " isn't fought");
        static Pace matches;
        if (!matches.Take(SecondsPerMatch))
            break;
        ForceDisconnected.reset();
        ReadyToPlay = false;    // for the next one
        UpdatePlayerCustomProperties();
        ResetMultiplayerInGameFeatures();    // who still looks at the last result has not been in the lobby
        std::ranges::for_each(RoomClient::Main().Players(), CreateMetUser);
        Dialog::WithdrawQuestion();    // such as whether to leave: it would stay over the battle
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
        static std::map<int, Pace> paces;
        if (!paces[sender].Take(SecondsPerLoading))
            break;
        s_InGameReadyPlayers.insert(sender);
        s_OnPlayerInGameReady.Raise(sender);
        CheckEveryPlayerReady(RoomClient::Main().PlayerCount());
        break;
    }
    default: break;
    }
}

std::string MultiplayerManager::NameLoadingPlayers()
{
    std::string names;
    for (const RoomPlayer& player : RoomClient::Main().Players()) {
        if (!s_InGameReadyPlayers.contains(player.Number))
            names += (names.empty() ? "" : ", ") + NameOf(player);
    }
    return names;
}

void MultiplayerManager::CheckEveryPlayerReady(int players)
{
    if (players > 0 && static_cast<int>(s_InGameReadyPlayers.size()) >= players)
        s_OnEveryPlayerInGameReady.Raise();
}

/// The master reckons with it during a match.
Routine MultiplayerManager::CoPublishPing()
{
    auto& client = RoomClient::Main();
    for (;;) {
        co_await RealSeconds(PingSeconds);
        const int told = ReadProperty<int>(client.LocalPlayer().Properties, "Ping");    // 0 while it wasn't known
        if (IsMultiplayer() && (told == 0 || std::abs(client.Ping() - told) > PingSlack))
            client.SetPlayerProperties({{"Ping", client.Ping()}});
    }
}

/// Those who are there at two looks.
Routine MultiplayerManager::CoMeetPlayers()
{
    std::set<int> before;
    while (IsMultiplayer()) {
        std::set<int> now;
        for (const RoomPlayer& player : RoomClient::Main().Players()) {
            now.insert(player.Number);
            if (before.contains(player.Number))
                CreateMetUser(player);
        }
        before = std::move(now);
        co_await RealSeconds(StaySeconds);
    }
}

/// So that he can still be reported later.
void MultiplayerManager::CreateMetUser(const RoomPlayer& player)
{
    if (player.Number == RoomClient::Main().LocalPlayer().Number)
        return;
    MetUser user;
    user.ServerName = ServerName;
    user.ID = FirstCharacters(ReadProperty<std::string>(player.Properties, "ID"), LongestFact);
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
    TellBannedUsers();
}

void MultiplayerManager::RemoveBannedUser(const std::string& device)
{
    PlayerDataManager::SavedData().UnbanUser(device);
    PlayerDataManager::Instance().Save();
    TellBannedUsers();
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
