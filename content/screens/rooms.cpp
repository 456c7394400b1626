#include "content/screens/rooms.h"

#include "content/screens/page.h"
#include "content/screens/style.h"
#include "content/screens/view.h"
#include "engine/interface/list_layout.h"
#include "game/frame/language_manager.h"
#include "game/menus/main_view.h"
#include "game/menus/rooms/create_server_view.h"
#include "game/menus/rooms/in_game_admin_view.h"
#include "game/menus/rooms/match_choice.h"
#include "game/menus/rooms/multiplayer_gate.h"
#include "game/menus/rooms/pick_list.h"
#include "game/menus/rooms/server_list_view.h"
#include "game/menus/rooms/user_report.h"
#include "game/menus/rooms/users_page.h"
#include "game/online/room_rules.h"

namespace Korvane {
using namespace View;
using namespace Style;

namespace {
const auto& Texts = LanguageManager::Data();
constexpr float FormWidth = 1000;
constexpr Vec2 SizeBesideToggle{380, ControlHeight};                                 // of a field or list in the same row as a toggle
constexpr int MaxNameLength = 32, MaxPasswordLength = 32, MaxAddressLength = 160;    // characters
constexpr float ModeWidth = 340, DifficultyWidth = 240, PlayersWidth = 130, PingWidth = 100, PrivateWidth = 110;
constexpr float ListTitlesHeight = 40, ListFooterHeight = 40;    // above and below the list of rooms

/// Adds a row with the cells that the list of rooms and its column titles have in common.
Ref<ServerRow> AddTableRow(SceneObject& parent, const char* name, float height, Color tint)
{
    auto& object = AddRow(parent, name, height);
    object.Get<ListLayout>()->m_Margins = Margins(20, 0, 20, 0);
    const auto row = object.Add<ServerRow>();
    const auto addCell = [&](const char* cellName, float width) {
        return AddText(object, cellName, "", BodySize, tint, Vec2{width, height}, TextAlign::Center);
    };
    row->m_PrivateText = addCell("Private", PrivateWidth);
    row->m_ServerName = AddText(object, "ServerName", "", BodySize, tint, Fill);
    row->m_GameMode = addCell("GameMode", ModeWidth);
    row->m_Difficulty = addCell("Difficulty", DifficultyWidth);
    row->m_Players = addCell("Players", PlayersWidth);
    row->m_PingText = addCell("Ping", PingWidth);
    return row;
}

/// Adds the row of a room to the list. A click on the row joins the room.
Ref<ServerRow> AddRoomRow(SceneObject& list)
{
    const auto row = AddTableRow(list, "Room", 76, LightColor);
    auto& object = row->Object();
    const auto background = object.Add<Image>(PanelColor, CornerRadius);
    background->m_BorderTint = BorderColor;
    background->m_BorderWidth = 2;
    row->m_Button = object.Add<Button>();
    row->m_PrivateImage = AddIcon(row->m_PrivateText->Object(), "Image", Drawing("controls/lock"), Vec2{30, 30}, MutedColor);
    row->m_PingImage = AddIcon(row->m_PingText->Object(), "Image", {}, Vec2{34, 34});
    // Covers the number of players while a match is running, because nobody can join the room then.
    auto& cover = AddArea(row->m_Players->Object(), "Locked", Vec2{PlayersWidth + 20, 40});
    constexpr float cornerRadius = 10;
    cover.Add<Image>(BadColor, cornerRadius)->m_StopsTouches = false;
    row->m_ClosedText = AddText(cover, "Text", "", SmallSize, DarkColor, Margins(6, 0), TextAlign::Center);
    return row;
}

/// Adds the popup in which the player chooses a region, or enters the address of a friend's server.
void AddServerChoicePanel(SceneObject& parent, ServerListView& view)
{
    auto& content = AddPopup(parent, "RegionControlPanel", {860, ContentHeight});
    view.m_RegionControlPanel = PopupOf(content);
    const auto& texts = Texts.ServerListView;
    AddText(content, "Title", &texts.SwitchRegion, TitleSize);
    view.m_RegionControlInfoText = AddText(content, "Info", &texts.RegionControlInfo, BodySize, MutedColor);
    view.m_RegionControlRegionSelector = AddSelector(content, "RegionSelector", &Texts.Multiplayer.Region);
    AddText(content, "FriendsServer", &texts.FriendsServer, BodySize, MutedColor);
    view.m_ServerAddressField = AddField(content, "FriendsServerField", "192.168.0.7:28100#...");    // shown as an example
    view.m_ServerAddressField->m_MaxLength = MaxAddressLength;
    auto& buttons = AddRow(content, "Buttons");
    view.m_RegionControlCancelButton = AddButton(buttons, "CancelRegionButton", &Texts.common.Cancel);
    view.m_RegionControlApplyButton = AddButton(buttons, "ApplyRegionButton", &Texts.common.Apply, Look::Primary);
}

/// Adds the popup in which the player reports another player to the makers of the game.
Ref<UserReport> AddReportPanel(SceneObject& parent)
{
    const auto report = parent.Add<UserReport>();
    auto& content = AddPopup(parent, "ReportUserPanel", {900, ContentHeight});
    report->m_ReportUserPanel = PopupOf(content);
    const auto& texts = Texts.ServerListView;
    AddText(content, "Title", &texts.ReportingUserTitle, TitleSize);
    AddText(content, "Target", &texts.ReportingUserTarget, BodySize, MutedColor);
    constexpr float listHeight = 300, rowHeight = 72;
    report->m_Targets = AddPickList(content, "Targets", listHeight, rowHeight);
    AddText(content, "ExtraStep", &texts.ReportingExtraSteps, SmallSize, MutedColor);
    AddText(content, "Reason", &texts.ReportingReason, BodySize, MutedColor);
    report->m_ReportUserReasonDropdown = AddDropDown(content, "ReasonDropDown", {});
    AddText(content, "Warning", &texts.ReportingWarning, BodySize, BadColor);
    auto& buttons = AddRow(content, "Buttons");
    report->m_ReportUserCancelButton = AddButton(buttons, "CancelReportButton", &Texts.common.Cancel);
    report->m_ReportUserSubmitButton = AddButton(buttons, "SubmitReportButton", &Texts.common.Submit, Look::Primary);
    return report;
}

void AddListButtons(SceneObject& header, ServerListView& view)
{
    const auto& texts = Texts.ServerListView;
    view.m_ReportUserButton = AddButton(header, "ReportUserButton", &texts.ReportUser, Look::Plain, Vec2{190, PageHeaderHeight});
    view.m_SwitchRegionButton = AddButton(header, "SwitchRegionButton", &texts.SwitchRegion, Look::Plain, Vec2{190, PageHeaderHeight});
    view.m_RefreshButton = AddButton(header, "RefreshButton", "", Look::Plain, Vec2{PageHeaderHeight, PageHeaderHeight});
    AddIcon(view.m_RefreshButton->Object(), "Icon", Drawing("controls/reload"), Vec2{32, 32}, LightColor);
    view.m_CreateServerButton = AddButton(header, "CreateServerButton", &texts.CreateServer, Look::Primary, Vec2{320, PageHeaderHeight});
}

/// Adds the list of rooms, and above it the titles of its columns.
void AddRoomList(SceneObject& body, ServerListView& view)
{
    auto& titleArea = AddArea(body, "HeadPlace", FullWidth(ListTitlesHeight));
    constexpr float scrollBarWidth = 20;    // of the list below the titles
    titleArea.Add<ListLayout>(ListLayout::Direction::Down, 0.0f, Margins(0, 0, scrollBarWidth, 0));
    const auto titles = AddTableRow(titleArea, "Head", ListTitlesHeight, MutedColor);
    const auto& labels = Texts.Multiplayer;
    titles->m_PrivateText->SetText(&labels.Private);
    titles->m_ServerName->SetText(&labels.ServerName);
    titles->m_GameMode->SetText(&labels.GameMode);
    titles->m_Difficulty->SetText(&labels.Difficulty);
    titles->m_Players->SetText(&labels.Players);
    titles->m_PingText->SetText(&labels.Ping);
    auto& rows = AddList(body, "Rooms", Margins(0, ListTitlesHeight + 12, 0, ListFooterHeight + 16));
    view.m_ServerListBody = rows;
    view.m_AddRow = [&rows] { return AddRoomRow(rows); };
    view.m_NoRoomsText = AddText(body, "NoRooms", &Texts.ServerListView.NoRooms, BodySize, MutedColor, Fill, TextAlign::Center);
}

/// Adds the line below the list, with the player's ping and the number of players who are online.
void AddRoomListFooter(SceneObject& body, ServerListView& view)
{
    auto& footer = AddArea(body, "Foot", {Anchor::AlongBottom, {}, {Stretched, ListFooterHeight}});
    footer.Add<ListLayout>(ListLayout::Direction::Across, 12.0f);
    view.m_PlayerPingImage = AddImage(footer, "PingImage", {}, Vec2{32, 32});
    view.m_PlayerPingText = AddText(footer, "Ping", "", BodySize, MutedColor, Vec2{260, ListFooterHeight});
    view.m_ConnectedPlayersText = AddText(footer, "ConnectedPlayers", "", BodySize, MutedColor, Fill, TextAlign::Right);
}

/// Adds the page that lists the rooms which the player can join, and the popups that open from it.
void AddServerListView(SceneObject& parent)
{
    const auto view = AddView<ServerListView>(parent, "ServerListView");
    const auto page = AddPage(*view, &Texts.Multiplayer.Multiplayer);
    AddListButtons(page.Header, *view);
    auto& body = AddArea(page.Controls, "Body", page.BelowHeader);
    AddRoomList(body, *view);
    AddRoomListFooter(body, *view);
    view->m_UserReport = AddReportPanel(*view->m_ViewObject);
    AddServerChoicePanel(*view->m_ViewObject, *view);
    view->m_LoadingScreen = AddLoadingOverlayWithText(*view->m_ViewObject, "LoadingScreen");
}

/// Adds a form below the header of the page that creates a room.
SceneObject& AddForm(const Page& page, const char* name)
{
    return AddPanel(page.Controls, name, {Anchor::AlongTop, {0, page.BelowHeader.Top}, {Stretched, ContentHeight}});
}

void AddGeneralForm(const Page& page, CreateServerView& view)
{
    const auto& labels = Texts.Multiplayer;
    auto& general = AddForm(page, "GeneralForm");
    view.m_GeneralServerSettingsForm = general;
    auto& name = AddLabeledRow(general, "Name", &labels.ServerName);
    view.m_ServerNameInputField = AddField(name, "ServerNameField", "", Fill);
    view.m_ServerNameInputField->m_MaxLength = MaxNameLength;
    auto& privacy = AddLabeledRow(general, "Private", &labels.Private);
    view.m_PrivateServerToggle = AddToggle(privacy, "PrivateToggle");
    view.m_PrivateServerPasswordInputField = AddField(privacy, "PasswordField", &labels.Password, SizeBesideToggle);
    view.m_PrivateServerPasswordInputField->m_MaxLength = MaxPasswordLength;
    view.m_MatchChoice = AddMatchChoice(general);
}

void AddAdvancedForm(const Page& page, CreateServerView& view)
{
    const auto& labels = Texts.Multiplayer;
    auto& advanced = AddForm(page, "AdvancedForm");
    view.m_AdvancedServerSettingsForm = advanced;
    auto& messageOfTheDay = AddLabeledRow(advanced, "MOTD", &labels.MOTD);
    view.m_MOTDInputField = AddField(messageOfTheDay, "MOTDField", "", Fill);
    view.m_MOTDInputField->m_MaxLength = Multiplayer::RoomRules::MaxMessageLength;
    auto& pingLimit = AddLabeledRow(advanced, "PingLimit", &labels.PingLimit);
    view.m_PingLimitToggle = AddToggle(pingLimit, "PingLimitToggle");
    view.m_PingLimitDropdown = AddDropDown(pingLimit, "PingLimitDropDown", {}, SizeBesideToggle);
    auto& levelLimit = AddLabeledRow(advanced, "LevelLimit", &labels.LevelLimit);
    view.m_LevelLimitToggle = AddToggle(levelLimit, "LevelLimitToggle");
    view.m_LevelLimitInputField = AddField(levelLimit, "LevelLimitField", "", SizeBesideToggle);
    view.m_LevelLimitInputField->m_DigitsOnly = true;
}

/// Adds the page on which the player creates a room. Two buttons in its header switch between the forms with general and advanced settings.
void AddCreateServerView(SceneObject& parent)
{
    const auto view = AddView<CreateServerView>(parent, "CreateServerView");
    const auto& texts = Texts.CreateServerView;
    const auto page = AddPage(*view, &texts.CreateServer, FormWidth);
    view->m_TitleText = page.Title;
    const Vec2 tabSize{240, PageHeaderHeight};
    view->m_GeneralServerSettingsButton = AddButton(page.Header, "GeneralSettingsButton", &texts.GeneralSettings, Look::Plain, tabSize);
    view->m_AdvancedServerSettingsButton = AddButton(page.Header, "AdvancedSettingsButton", &texts.AdvancedSettings, Look::Plain, tabSize);
    AddGeneralForm(page, *view);
    AddAdvancedForm(page, *view);

    auto& footer = AddArea(page.Controls, "Foot", {Anchor::AlongBottom, {}, {Stretched, 88}});
    footer.Add<ListLayout>(ListLayout::Direction::Across, Gap);
    view->m_ErrorText = AddText(footer, "Error", "", BodySize, BadColor, Fill);
    view->m_CreateServerButton = AddButton(footer, "SubmitServerButton", &texts.CreateServer, Look::Primary, Vec2{360, 88});
    view->m_CreatingServerLoadingScreen = AddLoadingOverlayWithText(*view->m_ViewObject, "CreatingServer");
}
}

LoadingOverlay AddLoadingOverlayWithText(SceneObject& parent, const char* name)
{
    auto& overlay = AddLoadingOverlay(parent, name);
    const AreaPlacement belowSpinner{Anchor::Middle, {0, -88}, {900, 60}};
    const auto text = AddText(overlay, "Text", "", LabelSize, LightColor, belowSpinner, TextAlign::Center);
    return {overlay, text};
}

/// Adds a list in which the player chooses one row.
Ref<PickList> AddPickList(SceneObject& parent, const char* name, float height, float rowHeight)
{
    auto& rows = AddList(parent, name, FullWidth(height));
    const auto list = ScrollViewOf(rows)->Object().Add<PickList>();
    list->m_Rows = rows;
    list->m_AddRow = [&rows, rowHeight](const std::string& text) {
        const auto row = AddButton(rows, "Row", text, Look::Quiet, FullWidth(rowHeight));
        row->Caption()->m_Style.Align = TextAlign::Left;
        row->Caption()->m_MinSize = WrapLongText;
        return row;
    };
    list->m_SetHighlighted = SetHighlighted;    // marks the chosen row
    return list;
}

/// Adds the controls with which the host chooses the number of players, the mode and the difficulty.
Ref<MatchChoice> AddMatchChoice(SceneObject& parent)
{
    const auto choice = parent.Add<MatchChoice>();
    choice->m_MaxPlayersSelector = AddSelector(parent, "MaxPlayersSelector", &Texts.Multiplayer.MaxPlayers);
    choice->m_GameModeSelector = AddSelector(parent, "GameModeSelector", &Texts.Multiplayer.GameMode);
    // The selector goes through the modes one by one. This button opens the page with all modes.
    choice->m_GameModeSelectButton = AddButton(parent, "SelectGameModeButton", &Texts.Multiplayer.SelectGameMode, Look::Quiet);
    choice->m_DifficultySelector = AddSelector(parent, "DifficultySelector", &Texts.Multiplayer.Difficulty);
    return choice;
}

Ref<UsersPage> AddUsersPage(SceneObject& parent)
{
    const auto page = parent.Add<UsersPage>();
    AddText(parent, "Title", &Texts.ServerLobbyView.Users, TitleSize);
    constexpr float listHeight = 240;
    page->m_Users = AddPickList(parent, "Users", listHeight);
    auto& buttons = AddRow(parent, "Buttons");
    page->m_KickButton = AddButton(buttons, "KickButton", &Texts.ServerLobbyView.Kick);
    page->m_BanButton = AddButton(buttons, "BanButton", &Texts.ServerLobbyView.Ban);
    return page;
}

/// Adds the screen of the pause menu on which the host kicks or bans players.
Ref<InGameAdminView> AddInGameAdminView(SceneObject& parent)
{
    const auto view = AddView<InGameAdminView>(parent, "InGameAdminView");
    auto& panel = AddPopupPanel(*view->m_ViewObject, 760);
    view->m_UsersPage = AddUsersPage(panel);
    const auto exitButton = AddButton(panel, "ExitButton", &Texts.common.close, Look::Quiet);
    exitButton->OnClick().Add(view.Get(), &ViewBase::Escape);
    return view;
}

void AddRoomPages(SceneObject& parent, MainView& main)
{
    main.m_MultiplayerGate = main.m_ViewObject->Add<MultiplayerGate>();
    main.m_MultiplayerGate->m_LoadingIndicator = AddLoadingOverlayWithText(*main.m_ViewObject, "LoadingIndicator");
    AddServerListView(parent);
    AddCreateServerView(parent);
}
}
