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
constexpr float PingUpdateInterval = 2;              // seconds
constexpr size_t MaxListedRooms = 300;
constexpr std::string_view NameOfGameMaker = "brevantis";    // nicknames can't contain it

using Regions = decltype(LanguageScheme::Multiplayer.Regions);
constexpr std::string Regions::* RegionNames[] = {&Regions::Automatic, &Regions::MergedUSA,    &Regions::MergedAsia, &Regions::MergedRussia,
                                                  &Regions::Europe,    &Regions::SouthAmerica, &Regions::India,      &Regions::SouthAfrica,
                                                  &Regions::Australia, &Regions::Turkey};

const auto& Texts() { return LanguageManager::Data().ServerListView; }
const auto& Messages() { return LanguageManager::Data().Multiplayer.Message; }

/// Returns the color that all screens use for the difficulty, but a darker one for `Difficulty::Normal`.
std::string GetDifficultyColor(Difficulty difficulty)
{
    return "#" + (difficulty == Difficulty::Normal ? "00CD36" : SceneLoader::GetDifficultyTextColor(difficulty));
}

/// Returns the message for a connection that was lost or couldn't be made. `canCorrectAddress`: whether the connection may have failed
/// because the player has entered a wrong address.
std::string GetDisconnectMessage(const std::string& cause, bool canCorrectAddress)
{
    if (cause.starts_with(ClosingCause::OtherVersion))
        return Texts().OtherVersion;
    if (!canCorrectAddress)
        return FormatText("{0} ({1})", Messages().Disconnected, cause);
    return cause == ServerAddress::Incomplete ? Texts().IncompleteAddress : Texts().NoServerThere;
}

/// Returns the reason why a player can't have this name, or null if the name is allowed. The name of the game's maker is reserved for
/// its staff.
const std::string* FindNameError(std::string name)
{
    if (name.empty())    // the player's name had only invalid characters, which were removed before
        return &Texts().InvalidNicknameCharacters;
    std::ranges::transform(name, name.begin(), [](unsigned char letter) { return std::tolower(letter); });
    const bool containsGameMaker = name.find(NameOfGameMaker) != std::string::npos;
    return containsGameMaker ? &Texts().InvalidNicknameBrevantis : nullptr;
}

const std::string& GetJoinErrorMessage(const RoomError& error)
{
    switch (error.Code) {
    case RoomError::WrongPassword: return Texts().InvalidPassword;
    case RoomError::Banned: return Messages().Banned;
    case RoomError::Kicked: return Messages().Kicked;
    case RoomError::TooFast: return Messages().TooFast;
    default: return Messages().InvalidServer;    // for example, the room is full or no longer exists
    }
}
}

void ServerListView::OnInitialized()
{
    const auto onClickWithSound = [this](const Ref<Button>& button, auto action) {
        button->OnClick().Add(this, [action] {
            AudioManager::PlayClickSound();
            action();
        });
    };
    onClickWithSound(m_RefreshButton, [this] { RefreshServerList(); });
    onClickWithSound(m_CreateServerButton, [this] {
        m_KeepConnect = true;    // otherwise `OnHide` would disconnect
        ViewManager::SwitchTo<CreateServerView>();
    });
    onClickWithSound(m_SwitchRegionButton, [this] { ShowRegionControlPanel(); });
    onClickWithSound(m_ReportUserButton, [this] { m_UserReport->Open(); });
    onClickWithSound(m_RegionControlApplyButton, [this] { ApplyRegion(); });
    m_ServerAddressField->OnSubmit().Add(this, [this](const std::string&) { m_RegionControlApplyButton->Click(); });
    m_RegionControlCancelButton->OnClick().Add(this, &ServerListView::CancelRegion);    // plays its own sound
    m_RegionControlRegionSelector->OnChanged().Add(this, [](const auto&, const auto&, int) { AudioManager::PlayClickSound(); });
    m_UserReport->Initialize(m_LoadingScreen);

    // `Subscribe` adds handlers that are skipped while `m_HandlesRoomEvents` is false.
    auto& roomEvents = RoomClient::Main().On;
    Subscribe(roomEvents.Connected, &ServerListView::HandleConnected);
    Subscribe(roomEvents.Disconnected, &ServerListView::HandleDisconnected);
    Subscribe(roomEvents.JoinedLobby, &ServerListView::HandleJoinedLobby);
    Subscribe(roomEvents.RoomList, &ServerListView::HandleRoomList);
    Subscribe(roomEvents.JoinedRoom, &ServerListView::HandleJoinedRoom);
    Subscribe(roomEvents.JoinFailed, &ServerListView::HandleJoinFailed);
}

/// Fills the list of regions again with their names in the new language. The chosen region stays the same.
void ServerListView::OnLanguageChanged(const LanguageScheme& texts)
{
    auto& selector = *m_RegionControlRegionSelector;
    const int chosenIndex = selector.Index();
    selector.RemoveAll();
    for (size_t i = 0; i < std::size(RegionNames); ++i) {
        const std::string& name = texts.Multiplayer.Regions.*(RegionNames[i]);
        selector.Add(EnumName(static_cast<Region>(i)), name);
    }
    selector.SetIndex(chosenIndex);
}

void ServerListView::OnShow()
{
    GlobalData::GameMode = GameMode::None;    // otherwise the equipment screen would offer to start a match
    m_HandlesRoomEvents = true;
    m_KeepConnect = false;    // if the player goes back to the main menu, `OnHide` disconnects
    m_RegionControlPanel->SetActive(false);
    m_UserReport->Close();
    const bool hasWebService = !ServiceSettings::Instance().WebApiAddress.empty();
    m_ReportUserButton->Object().SetActive(hasWebService);
    m_PlayerPingText->SetText("");
    m_ConnectedPlayersText->SetText("");
    if (RoomClient::Main().IsConnected()) {    // for example after leaving a room
        m_WasConnected = true;
        RefreshServerList();
        m_CoWatchPing = Start(CoWatchPing());
    } else if (Multiplayer::RoomServers::HasAnyAddress()) {
        ConnectToRelay();    // the relay is the server that has the rooms
    } else {
        ShowRegionControlPanel();    // there, the player can enter the address of a server
    }
}

void ServerListView::OnHide()
{
    m_HandlesRoomEvents = false;
    m_CoWatchPing.Stop();
    m_CoJoin.Stop();
    m_CoConnect.Stop();
    m_CoSwitchServer.Stop();
    if (!m_KeepConnect)    // the next screen doesn't need the connection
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

// Connecting to the server.

/// Connects to the server that has the rooms. `HandleConnected` or `HandleDisconnected` follows.
void ServerListView::ConnectToRelay()
{
    m_WasConnected = false;
    m_LoadingScreen.Show(Texts().Connecting);
    m_CoConnect.Stop();
    m_CoConnect = Start(Multiplayer::RoomServers::CoConnect());
}

/// Called when the connection to the server is made. Lists the rooms. If the player's name isn't allowed, returns to the main menu instead.
void ServerListView::HandleConnected()
{
    m_WasConnected = true;
    const bool hasAccount = RoomServices::Instance().Authentication != MultiplayerAuthenticationMethod::NoAuthentication;
    if (hasAccount)    // without one, the player has entered a name before this screen opened
        MultiplayerManager::SetPlayerName(SocialManager::GetUserNickname());
    if (const auto* nameError = FindNameError(MultiplayerManager::PlayerName)) {
        Dialog::Alert(*nameError);
        SwitchToMainView();
        return;
    }
    PublishPlayerProperties();
    RefreshServerList();
    m_CoWatchPing = Start(CoWatchPing());
}

/// Shows why there is no connection. Then lets the player correct the server's address, or returns to the main menu.
void ServerListView::HandleDisconnected(const std::string& cause)
{
    m_CoWatchPing.Stop();
    m_LoadingScreen.Hide();
    AudioManager::PlayErrorSound();
    // If the player has entered an address and the server was never reached, the address may be wrong.
    const bool canCorrectAddress = !m_WasConnected && !PrefsData::RoomServer.Get().empty();
    Dialog::Alert({.message = GetDisconnectMessage(cause, canCorrectAddress), .OnClose = [this, canCorrectAddress] {
                       if (!IsShown())
                           return;    // another screen was opened while the message was shown
                       if (canCorrectAddress)
                           ShowRegionControlPanel();
                       else
                           SwitchToMainView();
                   }});
}

/// Keeps the displayed ping and number of players up to date until the routine is stopped. After connecting to a server, also warns the
/// player if the ping is high.
Routine ServerListView::CoWatchPing()
{
    const auto& client = RoomClient::Main();
    ShowPingAndPlayerCount();
    const bool isNewConnection = client.Ping() <= 0;    // the ping is measured in the first seconds
    if (isNewConnection) {
        co_await Until([&] { return client.Ping() > 0; });
        PublishPlayerProperties();    // sends the ping
        if (client.Ping() >= HighPing)
            ShowError(client.Ping() >= VeryHighPing ? Texts().WarningVeryHighPing : Texts().WarningHighPing);
    }
    for (;;) {
        ShowPingAndPlayerCount();
        co_await RealSeconds(PingUpdateInterval);
    }
}

void ServerListView::ShowPingAndPlayerCount() const
{
    const int ping = RoomClient::Main().Ping();
    m_PlayerPingImage->SetPicture(SpriteManager::GetPingIcon(ping));
    m_PlayerPingText->SetText(FormatText("{0} ({1} ms)", LanguageManager::Data().Multiplayer.Ping, ping));
    UpdateConnectedPlayers();
}

/// Shows the number of players online and the region.
void ServerListView::UpdateConnectedPlayers() const
{
    const auto& client = RoomClient::Main();
    const auto& texts = LanguageManager::Data().Multiplayer;
    const auto players = FormatText(Texts().PlayersOnline, client.PlayersOnline());
    m_ConnectedPlayersText->SetText(FormatText("{0} | {1}: {2}", players, texts.Region, Multiplayer::ToDisplayName(client.Region())));
}

// The list of rooms.

void ServerListView::RefreshServerList()
{
    if (!RoomClient::Main().IsConnected())
        return;
    m_LoadingScreen.Show(Texts().GettingServers);
    m_ServerList.clear();
    Utils::RemoveAllChildren(*m_ServerListBody);
    // The server sends the whole list only to players who join its lobby. So this player leaves the lobby and joins it again.
    RoomClient::Main().LeaveLobby();
    RoomClient::Main().JoinLobby();
}

/// Called when the player has joined the server's lobby, in which players without a room get the list of rooms.
void ServerListView::HandleJoinedLobby()
{
    m_LoadingScreen.Hide();
    const bool wasReadyInLastRoom = MultiplayerManager::ReadyToPlay;
    if (wasReadyInLastRoom) {    // the next room begins without what the player did in the last one
        MultiplayerManager::ReadyToPlay = false;
        MultiplayerManager::IsChangingEquipment = false;
        PublishPlayerProperties();
    }
}

/// Updates the list. `changedRooms` contains only the rooms that are new, changed or removed since the last call.
void ServerListView::HandleRoomList(const std::vector<RoomInfo>& changedRooms)
{
    for (const auto& room : changedRooms) {
        const bool isListed = m_ServerList.contains(room.Name);
        const bool isListFull = m_ServerList.size() >= MaxListedRooms;
        if (room.IsRemoved)
            RemoveRoom(room.Name);
        else if (isListed || !isListFull)
            ShowRoom(room);
    }
}

void ServerListView::RemoveRoom(const std::string& name)
{
    const auto listed = m_ServerList.find(name);
    if (listed == m_ServerList.end())
        return;
    listed->second.Row->Object().Destroy();
    m_ServerList.erase(listed);
}

/// Shows the present state of a room in its row. Adds the row if the room is new.
void ServerListView::ShowRoom(const RoomInfo& room)
{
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

/// Shows the text "no rooms" while the list is empty, but not together with the loading screen, whose text appears at the same place.
void ServerListView::OnFrame() { m_NoRoomsText->Object().SetActive(m_ServerList.empty() && !m_LoadingScreen.IsShown()); }

void ServerListView::UpdateServerItem(ServerRow& row, const RoomInfo& room) const
{
    const auto rules = RoomRules::Read(room.Properties);
    row.m_PrivateImage->Object().SetActive(rules.IsPrivate);    // means that the room has a password
    row.m_ServerName->SetText(rules.Title(room.Name, "\n"));    // the name and, in a second line, the limits for ping and level
    row.m_GameMode->SetText(LanguageManager::GetGameModeName(rules.GameMode));
    row.m_Difficulty->SetText(
        FormatText("<color={0}>{1}</color>", GetDifficultyColor(rules.Difficulty), LanguageManager::GetDifficultyName(rules.Difficulty)));
    row.m_Players->SetText(FormatText("{0} / {1}", room.PlayerCount, rules.MaxPlayers));
    row.m_PingImage->SetPicture(SpriteManager::GetPingIcon(rules.HostPing));
    row.m_ClosedText->SetText(Texts().LockedServer);                 // "In a match"
    row.m_ClosedText->Object().Parent()->SetActive(!room.IsOpen);    // a room is closed during its match
}

// Joining a room.

/// Joins a room that the player has clicked in the list. If the player isn't admitted, shows the reason.
Routine ServerListView::CoJoin(std::string name)
{
    const auto listed = m_ServerList.find(name);
    if (listed == m_ServerList.end())
        co_return;
    const RoomInfo& room = listed->second.Room;
    const auto rules = RoomRules::Read(room.Properties);
    if (!room.IsOpen) {
        ShowError(Messages().CannotJoinPlayingServer);
        co_return;
    }
    if (room.PlayerCount >= rules.MaxPlayers) {
        ShowError(Messages().ServerIsFull);
        co_return;
    }
    if (rules.IsPrivate) {    // the password admits players whatever their ping and level are
        co_await CoJoinWithPassword(name);
        co_return;
    }
    if (rules.HasPingLimit && RoomClient::Main().Ping() > rules.PingLimit) {
        ShowError(FormatText(Messages().AutoKickedPing, rules.PingLimit));
        co_return;
    }
    if (rules.HasLevelLimit) {
        const auto perks = LevelLimit::FindPerksWithLevel(rules.LevelLimit);
        if (perks.empty()) {
            ShowError(FormatText(Messages().AutoKickedLevel, rules.LevelLimit));
            co_return;
        }
        const bool canUseAllPerks = perks.size() == EnumValues<PerkType>().size();
        if (!canUseAllPerks) {
            AudioManager::PlayWarningSound();
            const auto warning = FormatText(Messages().PartialPerkLevelLimitedWarning, rules.LevelLimit);
            const bool isConfirmed = co_await Dialog::Confirm({warning, Texts().Join});
            if (!isConfirmed) {
                AudioManager::PlayCancelSound();
                co_return;
            }
            LevelLimit::ActivateQualifiedPerk(rules.LevelLimit);
        }
    }
    JoinIfConnected(name);
}

Routine ServerListView::CoJoinWithPassword(std::string name)
{
    AudioManager::PlayClickSound();
    const auto password = co_await Dialog::Prompt({.message = LanguageManager::Data().Multiplayer.Password,
                                                   .okText = Texts().Join,
                                                   .closeText = LanguageManager::Data().common.Cancel});
    if (password && !password->empty())
        JoinIfConnected(name, *password);
    else
        AudioManager::PlayCancelSound();
}

/// Joins the room with this name, unless the connection was lost while a dialog was open.
void ServerListView::JoinIfConnected(const std::string& name, const std::string& password)
{
    if (RoomClient::Main().IsConnected())
        ConnectToServer(name, password);
}

/// Joins the room with this name. The player must be connected to the server that hosts the room.
void ServerListView::ConnectToServer(const std::string& name, const std::string& password)
{
    AudioManager::PlayClickSound();
    m_LoadingScreen.Show(FormatText(Texts().Joining, Multiplayer::ToDisplayName(name, Multiplayer::RoomNameWidth)));
    MultiplayerManager::ServerName = name;
    RoomClient::Main().JoinRoom(name, password);
}

void ServerListView::HandleJoinedRoom()
{
    m_KeepConnect = true;    // otherwise `OnHide` would disconnect
    AudioManager::PlayClickSound();
    ViewManager::SwitchTo<ServerLobbyView>();
}

void ServerListView::HandleJoinFailed(const RoomError& error)
{
    m_LoadingScreen.Hide();
    ShowError(GetJoinErrorMessage(error));
}

// Choosing another server.

/// Opens the panel in which the player chooses a region or enters the address of a server.
void ServerListView::ShowRegionControlPanel() const
{
    m_RegionControlRegionSelector->SetIndex(static_cast<int>(PrefsData::PreferredRegion.Get()));
    const bool hasRegions = !RoomServices::Instance().Servers.empty();    // each region has a server of its own
    m_RegionControlInfoText->Object().SetActive(hasRegions);
    m_RegionControlRegionSelector->Object().SetActive(hasRegions);
    m_ServerAddressField->SetValue(PrefsData::RoomServer.Get());
    m_RegionControlPanel->SetActive(true);
    if (!hasRegions)
        m_ServerAddressField->Focus();    // the address is the only setting
}

/// Stores the chosen region and the entered address. Connects to this address or, if it is empty, to the server of the region.
void ServerListView::ApplyRegion()
{
    PrefsData::PreferredRegion.Set(static_cast<Region>(m_RegionControlRegionSelector->Index()));
    std::string address = m_ServerAddressField->Value();
    std::erase(address, ' ');    // an address contains no blanks, but copying it from a chat may add some
    PrefsData::RoomServer.Set(address);
    const bool isServerKnown = Multiplayer::RoomServers::HasAnyAddress();
    if (!isServerKnown) {    // the game contains no addresses of servers, and the player hasn't entered one
        AudioManager::PlayErrorSound();
        m_ServerAddressField->Focus();
        return;
    }
    m_RegionControlPanel->SetActive(false);
    m_CoWatchPing.Stop();
    m_CoSwitchServer.Stop();
    m_ServerList.clear();
    Utils::RemoveAllChildren(*m_ServerListBody);
    m_CoSwitchServer = Start(CoSwitchServer());
}

/// Closes the connection to the server, the relay, and makes a new one. Ignores the event `Disconnected` of the old connection, which would
/// show an error.
Routine ServerListView::CoSwitchServer()
{
    m_LoadingScreen.Show(Texts().SwitchingRegion);
    m_HandlesRoomEvents = false;
    RoomClient::Main().Disconnect();
    // `Disconnected` is raised in the next frame, before or after this routine continues. After two frames, it was certainly raised.
    co_await NextFrame();
    co_await NextFrame();
    m_HandlesRoomEvents = true;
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
