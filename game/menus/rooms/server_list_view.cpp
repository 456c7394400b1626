#include "game/menus/rooms/server_list_view.h"

#include "engine/core/text_format.h"
#include "engine/interface/button.h"
#include "engine/interface/image.h"
#include "engine/interface/input_field.h"
#include "engine/interface/label.h"
#include "engine/room/link.h"
#include "engine/room/room_client.h"
#include "game/equipment/sprite_manager.h"
#include "game/frame/audio_manager.h"
#include "game/frame/dialog.h"
#include "game/frame/global_data.h"
#include "game/frame/language_manager.h"
#include "game/frame/prefs_data.h"
#include "game/frame/room_services.h"
#include "game/frame/scene_loader.h"
#include "game/frame/service_settings.h"
#include "game/frame/social_manager.h"
#include "game/frame/utils.h"
#include "game/menus/horizontal_selector.h"
#include "game/menus/main_view.h"
#include "game/menus/rooms/create_server_view.h"
#include "game/menus/rooms/level_limit.h"
#include "game/menus/rooms/server_lobby_view.h"
#include "game/menus/rooms/user_report.h"
#include "game/menus/view_manager.h"
#include "game/online/multiplayer_manager.h"
#include "game/online/names.h"
#include "game/online/room_rules.h"
#include "game/online/room_servers.h"

namespace Korvane::View {
using Multiplayer::MultiplayerManager;
using Multiplayer::Region;
using Multiplayer::RoomRules;

namespace {
constexpr int HighPing = 150, VeryHighPing = 200;    // ms
constexpr float PingSeconds = 2;                     // between two looks at it
constexpr size_t MostListed = 300;                   // rooms; nobody reads more
constexpr std::string_view MakersName = "brevantis";

using Regions = decltype(LanguageScheme::Multiplayer.Regions);
constexpr std::string Regions::* RegionNames[] = {&Regions::Automatic, &Regions::MergedUSA,    &Regions::MergedAsia, &Regions::MergedRussia,
                                                  &Regions::Europe,    &Regions::SouthAmerica, &Regions::India,      &Regions::SouthAfrica,
                                                  &Regions::Australia, &Regions::Turkey};

const auto& Texts() { return LanguageManager::Data().ServerListView; }
const auto& Messages() { return LanguageManager::Data().Multiplayer.Message; }

/// Normal is darker here than elsewhere.
std::string GetDifficultyColor(Difficulty difficulty)
{
    return "#" + (difficulty == Difficulty::Normal ? "00CD36" : SceneLoader::GetDifficultyTextColor(difficulty));
}
}

void ServerListView::OnInitialized()
{
    const auto onClick = [this](const Ref<Button>& button, auto action) {
        button->OnClick().Add(this, [action] {
            AudioManager::PlayClickSound();
            action();
        });
    };
    onClick(m_RefreshButton, [this] { RefreshServerList(); });
    onClick(m_CreateServerButton, [this] {
        m_KeepConnect = true;
        ViewManager::SwitchTo<CreateServerView>();
    });
    onClick(m_SwitchRegionButton, [this] { ShowRegionControlPanel(); });
    onClick(m_ReportUserButton, [this] { m_UserReport->Open(); });
    onClick(m_RegionControlApplyButton, [this] { ApplyRegion(); });
    m_FriendsServerField->OnSubmit().Add(this, [this](const std::string&) { m_RegionControlApplyButton->Click(); });
    m_RegionControlCancelButton->OnClick().Add(this, &ServerListView::CancelRegion);
    m_RegionControlRegionSelector->OnChanged().Add(this, [](const auto&, const auto&, int) { AudioManager::PlayClickSound(); });
    m_UserReport->Initialize(m_LoadingScreen);

    auto& room = RoomClient::Main().On;
    Hear(room.Connected, &ServerListView::HandleConnected);
    Hear(room.Disconnected, &ServerListView::HandleDisconnected);
    Hear(room.JoinedLobby, &ServerListView::HandleJoinedLobby);
    Hear(room.RoomList, &ServerListView::HandleRoomList);
    Hear(room.JoinedRoom, &ServerListView::HandleJoinedRoom);
    Hear(room.JoinFailed, &ServerListView::HandleJoinFailed);
}

void ServerListView::OnLanguageChanged(const LanguageScheme& texts)
{
    auto& selector = *m_RegionControlRegionSelector;
    const int index = selector.Index();
    selector.RemoveAll();
    for (size_t i = 0; i < std::size(RegionNames); ++i)
        selector.Add(EnumName(static_cast<Region>(i)), texts.Multiplayer.Regions.*RegionNames[i], false);
    selector.SetIndex(index);
}

void ServerListView::OnShow()
{
    GlobalData::GameMode = GameMode::None;    // the last room's: from here, too, no way leads into a match that nobody has chosen
    m_Listens = true;
    m_KeepConnect = false;
    m_RegionControlPanel->SetActive(false);
    m_UserReport->Close();
    m_ReportUserButton->Object().SetActive(!ServiceSettings::Instance().WebApiAddress.empty());    // else nobody reads it
    m_PlayerPingText->SetText("");
    m_ConnectedPlayersText->SetText("");
    if (RoomClient::Main().IsConnected()) {
        m_WasConnected = true;
        RefreshServerList();
        m_CoWatchPing = Start(CoWatchPing());
    } else if (Multiplayer::RoomServers::AreKnown()) {
        ConnectToRelay();
    } else {
        ShowRegionControlPanel();
    }
}

void ServerListView::OnHide()
{
    m_Listens = false;
    m_CoWatchPing.Stop();
    m_CoJoin.Stop();
    m_CoConnect.Stop();
    if (!m_KeepConnect)
        RoomClient::Main().Disconnect();
    m_LoadingScreen.Hide();
}

void ServerListView::OnEscaped()
{
    if (m_RegionControlPanel->IsSelfActive())
        CancelRegion();
    else if (!m_UserReport->Escape())
        SwitchToMainView();
}

void ServerListView::SwitchToMainView()
{
    m_KeepConnect = false;
    AudioManager::PlayCancelSound();
    ViewManager::SwitchTo<MainView>();
}

// The line to the server.

void ServerListView::ConnectToRelay()
{
    m_WasConnected = false;
    m_LoadingScreen.Show(Texts().Connecting);
    m_CoConnect.Stop();
    m_CoConnect = Start(Multiplayer::RoomServers::CoConnect());
}

void ServerListView::HandleConnected()
{
    m_WasConnected = true;
    if (RoomServices::Instance().Authentication != MultiplayerAuthenticationMethod::NoAuthentication)
        MultiplayerManager::SetPlayerName(SocialManager::GetUserNickname());
    std::string name = MultiplayerManager::PlayerName;
    std::ranges::transform(name, name.begin(), [](unsigned char letter) { return std::tolower(letter); });
    if (name.empty() || name.find(MakersName) != name.npos) {
        Dialog::Alert(name.empty() ? Texts().InvalidNicknameCharacters : Texts().InvalidNicknameBrevantis);
        SwitchToMainView();
        return;
    }
    MultiplayerManager::UpdatePlayerCustomProperties();
    RefreshServerList();
    m_CoWatchPing = Start(CoWatchPing());
}

void ServerListView::HandleDisconnected(const std::string& cause)
{
    m_CoWatchPing.Stop();
    m_LoadingScreen.Hide();
    AudioManager::PlayErrorSound();
    // A wrong address can be mended at once.
    const bool canMend = !m_WasConnected && !PrefsData::RoomServer.Get().empty();
    const auto message = cause.starts_with(ClosingCause::OtherVersion) ? Texts().OtherVersion
                         : !canMend                                    ? FormatText("{0} ({1})", Messages().Disconnected, cause)
                         : cause == ServerAddress::Incomplete          ? Texts().IncompleteAddress
                                                                       : Texts().NoServerThere;
    Dialog::Alert({.message = message, .OnClose = [this, canMend] {
                       if (!IsShown())
                           return;
                       if (canMend)
                           ShowRegionControlPanel();
                       else
                           SwitchToMainView();
                   }});
}

/// It is known only some seconds after the connection. The others read it, too.
Routine ServerListView::CoWatchPing()
{
    const auto& client = RoomClient::Main();
    UpdateConnectedPlayers();
    if (client.Ping() == 0) {
        co_await Until([&] { return client.Ping() > 0; });
        MultiplayerManager::UpdatePlayerCustomProperties();
        if (client.Ping() >= HighPing)
            Refuse(client.Ping() >= VeryHighPing ? Texts().WarningVeryHighPing : Texts().WarningHighPing);
    }
    for (;;) {
        UpdateConnectedPlayers();
        co_await RealSeconds(PingSeconds);
    }
}

void ServerListView::UpdateConnectedPlayers() const
{
    const auto& client = RoomClient::Main();
    const auto& texts = LanguageManager::Data().Multiplayer;
    m_PlayerPingImage->SetPicture(SpriteManager::GetPingIcon(client.Ping()));
    m_PlayerPingText->SetText(FormatText("{0} ({1} ms)", texts.Ping, client.Ping()));
    m_ConnectedPlayersText->SetText(FormatText("{0} | {1}", FormatText(Texts().PlayersOnline, client.PlayersOnline()),
                                               FormatText("{0}: {1}", texts.Region, Multiplayer::ToDisplayName(client.Region()))));
}

// The list.

void ServerListView::RefreshServerList()
{
    if (!RoomClient::Main().IsConnected())
        return;
    m_LoadingScreen.Show(Texts().GettingServers);
    m_ServerList.clear();
    Utils::RemoveAllChildren(*m_ServerListBody);
    RoomClient::Main().LeaveLobby();
    RoomClient::Main().JoinLobby();
}

void ServerListView::HandleJoinedLobby()
{
    m_LoadingScreen.Hide();
    if (!MultiplayerManager::ReadyToPlay)
        return;
    MultiplayerManager::ReadyToPlay = MultiplayerManager::IsChangingEquipment = false;
    MultiplayerManager::UpdatePlayerCustomProperties();
}

void ServerListView::HandleRoomList(const std::vector<RoomInfo>& rooms)
{
    for (const auto& room : rooms) {
        const auto known = m_ServerList.find(room.Name);
        if (room.IsRemoved) {
            if (known != m_ServerList.end()) {
                known->second.Row->Object().Destroy();
                m_ServerList.erase(known);
            }
            continue;
        }
        if (known == m_ServerList.end() && m_ServerList.size() >= MostListed)
            continue;
        auto& listed = m_ServerList[room.Name];
        listed.Room = room;
        if (!listed.Row) {
            listed.Row = m_AddRow();
            listed.Row->m_Button->OnClick().Add(this, [this, name = room.Name] {
                if (!m_CoJoin.IsRunning())
                    m_CoJoin = Start(CoJoin(name));
            });
        }
        UpdateServerItem(*listed.Row, room);
    }
}

/// What he waits for stands in the same place.
void ServerListView::OnFrame() { m_NoRoomsText->Object().SetActive(m_ServerList.empty() && !m_LoadingScreen.IsShown()); }

void ServerListView::UpdateServerItem(ServerRow& row, const RoomInfo& room) const
{
    const auto rules = RoomRules::Read(room.Properties);
    row.m_PrivateImage->Object().SetActive(rules.IsPrivate);
    row.m_ServerName->SetText(rules.Title(room.Name, "\n"));
    row.m_GameMode->SetText(LanguageManager::GetGameModeName(rules.GameMode));
    row.m_Difficulty->SetText(
        FormatText("<color={0}>{1}</color>", GetDifficultyColor(rules.Difficulty), LanguageManager::GetDifficultyName(rules.Difficulty)));
    row.m_Players->SetText(FormatText("{0} / {1}", room.Players, rules.MaxPlayers));
    row.m_PingImage->SetPicture(SpriteManager::GetPingIcon(rules.Ping));
    row.m_LockedText->SetText(Texts().LockedServer);
    row.m_LockedText->Object().Parent()->SetActive(!room.IsOpen);
}

// Into a room.

Routine ServerListView::CoJoin(std::string name)
{
    const auto listed = m_ServerList.find(name);
    if (listed == m_ServerList.end())
        co_return;
    const RoomInfo room = listed->second.Room;
    const auto rules = RoomRules::Read(room.Properties);
    if (!room.IsOpen) {
        Refuse(Messages().CannotJoinPlayingServer);
        co_return;
    }
    if (room.Players >= rules.MaxPlayers) {
        Refuse(Messages().ServerIsFull);
        co_return;
    }
    if (rules.IsPrivate) {
        AudioManager::PlayClickSound();
        const auto password = co_await Dialog::Prompt({.message = LanguageManager::Data().Multiplayer.Password,
                                                       .okText = Texts().Join,
                                                       .closeText = LanguageManager::Data().common.Cancel});
        if (password && !password->empty())
            ConnectToServer(name, *password);
        else
            AudioManager::PlayCancelSound();
        co_return;
    }
    if (rules.HasPingLimit && RoomClient::Main().Ping() > rules.PingLimit) {
        Refuse(FormatText(Messages().AutoKickedPing, rules.PingLimit));
        co_return;
    }
    if (rules.HasLevelLimit) {
        const auto perks = LevelLimit::PerksFrom(rules.LevelLimit);
        if (perks.empty()) {
            Refuse(FormatText(Messages().AutoKickedLevel, rules.LevelLimit));
            co_return;
        }
        if (perks.size() < EnumValues<PerkType>().size()) {
            AudioManager::PlayErrorSound();
            if (!co_await Dialog::Confirm({FormatText(Messages().PartialPerkLevelLimitedWarning, rules.LevelLimit), Texts().Join})) {
                AudioManager::PlayCancelSound();
                co_return;
            }
            LevelLimit::TakePerkFrom(rules.LevelLimit);
        }
    }
    ConnectToServer(name);
}

void ServerListView::ConnectToServer(const std::string& name, const std::string& password)
{
    if (!RoomClient::Main().IsConnected())
        return;    // the line was lost while he typed
    AudioManager::PlayClickSound();
    m_LoadingScreen.Show(FormatText(Texts().Joining, Multiplayer::ToDisplayName(name, Multiplayer::RoomNameWidth)));
    MultiplayerManager::ServerName = name;
    RoomClient::Main().JoinRoom(name, password);
}

void ServerListView::HandleJoinedRoom()
{
    m_KeepConnect = true;
    AudioManager::PlayClickSound();
    ViewManager::SwitchTo<ServerLobbyView>();
}

void ServerListView::HandleJoinFailed(const RoomError& error)
{
    m_LoadingScreen.Hide();
    Refuse(error.Code == RoomError::WrongPassword ? Texts().InvalidPassword
           : error.Code == RoomError::KeptOut     ? Messages().Banned
           : error.Code == RoomError::SentAway    ? Messages().Kicked
           : error.Code == RoomError::TooFast     ? Messages().TooFast
                                                  : Messages().InvalidServer);
}

// Another server.

void ServerListView::ShowRegionControlPanel() const
{
    m_RegionControlRegionSelector->SetIndex(static_cast<int>(PrefsData::PreferredRegion.Get()));
    const bool hasRegions = !RoomServices::Instance().Servers.empty();
    m_RegionControlInfoText->Object().SetActive(hasRegions);
    m_RegionControlRegionSelector->Object().SetActive(hasRegions);
    m_FriendsServerField->SetValue(PrefsData::RoomServer.Get());
    m_RegionControlPanel->SetActive(true);
    if (!hasRegions)
        m_FriendsServerField->Focus();    // there is nothing else to choose
}

void ServerListView::ApplyRegion()
{
    PrefsData::PreferredRegion.Set(static_cast<Region>(m_RegionControlRegionSelector->Index()));
    std::string address = m_FriendsServerField->Value();
    std::erase(address, ' ');    // it has none, but a chat that it was copied from may
    PrefsData::RoomServer.Set(address);
    if (!Multiplayer::RoomServers::AreKnown()) {
        AudioManager::PlayErrorSound();
        m_FriendsServerField->Focus();
        return;
    }
    m_RegionControlPanel->SetActive(false);
    m_CoWatchPing.Stop();
    m_ServerList.clear();
    Utils::RemoveAllChildren(*m_ServerListBody);
    m_CoWatchPing = Start(CoSwitchServer());
}

/// That the old line ends is no news to him; it comes with the next frame.
Routine ServerListView::CoSwitchServer()
{
    m_LoadingScreen.Show(Texts().SwitchingRegion);
    m_Listens = false;
    RoomClient::Main().Disconnect();
    co_await NextFrame();
    co_await NextFrame();
    m_Listens = true;
    ConnectToRelay();
}

void ServerListView::CancelRegion()
{
    AudioManager::PlayCancelSound();
    m_RegionControlPanel->SetActive(false);
    if (!RoomClient::Main().IsConnected())
        SwitchToMainView();
}
}
