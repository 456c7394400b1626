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
constexpr int LongestName = 32, LongestAddress = 160;    // characters
constexpr float ModeWidth = 340, DifficultyWidth = 240, PlayersWidth = 130, PingWidth = 100, PrivateWidth = 110;

/// A label, and room at the right for what it speaks of.
SceneObject& AddLine(SceneObject& form, const char* name, const std::string& label)
{
    auto& row = AddRow(form, name);
    AddText(row, "Label", &label, BodySize, Muted, Spot());
    return row;
}

/// Cells of one width in all rows of the list.
Ref<ServerRow> AddServerRow(SceneObject& on, const char* name, float height, Color tint)
{
    auto& object = AddRow(on, name, height);
    object.Get<ListLayout>()->m_Margins = Margins(20, 0, 20, 0);
    const auto row = object.Add<ServerRow>();
    const auto addCell = [&](const char* cell, float width) {
        const auto text = AddText(object, cell, "", BodySize, tint, width > 0 ? Spot(Vec2{width, height}) : Spot());
        text->m_Style.Align = width > 0 ? TextAlign::Center : TextAlign::Left;
        return text;
    };
    row->m_PrivateText = addCell("Private", PrivateWidth);
    row->m_ServerName = addCell("ServerName", 0);
    row->m_GameMode = addCell("GameMode", ModeWidth);
    row->m_Difficulty = addCell("Difficulty", DifficultyWidth);
    row->m_Players = addCell("Players", PlayersWidth);
    row->m_PingText = addCell("Ping", PingWidth);
    return row;
}

Ref<ServerRow> AddRoomRow(SceneObject& list)
{
    const auto row = AddServerRow(list, "Room", 76, Light);
    auto& object = row->Object();
    const auto ground = object.Add<Image>(Panel, Corner);
    ground->m_BorderTint = Edge;
    ground->m_BorderWidth = 2;
    row->m_Button = object.Add<Button>();
    row->m_PrivateImage = AddImage(row->m_PrivateText->Object(), "Image", Drawing("controls/lock"), Vec2{30, 30}, Muted);
    row->m_PingImage = AddImage(row->m_PingText->Object(), "Image", {}, Vec2{34, 34});
    row->m_PrivateImage->m_StopsTouches = row->m_PingImage->m_StopsTouches = false;
    auto& locked = AddArea(row->m_Players->Object(), "Locked", Vec2{PlayersWidth + 20, 40});
    locked.Add<Image>(Bad, 10.0f)->m_StopsTouches = false;
    row->m_LockedText = AddText(locked, "Text", "", SmallSize, Ink, Margins(6, 0), TextAlign::Center);
    return row;
}

void AddRegionPanel(SceneObject& on, ServerListView& view)
{
    auto& panel = AddPopup(on, "RegionControlPanel", {860, 0});
    view.m_RegionControlPanel = panel.Parent();
    const auto& texts = Texts.ServerListView;
    AddText(panel, "Title", &texts.SwitchRegion, TitleSize);
    view.m_RegionControlInfoText = AddText(panel, "Info", &texts.RegionControlInfo, BodySize, Muted);
    view.m_RegionControlRegionSelector = AddSelector(panel, "RegionSelector", &Texts.Multiplayer.Region);
    AddText(panel, "FriendsServer", &texts.FriendsServer, BodySize, Muted);
    view.m_FriendsServerField = AddField(panel, "FriendsServerField", "192.168.0.7:28100#...");
    view.m_FriendsServerField->m_Longest = LongestAddress;
    auto& buttons = AddRow(panel, "Buttons");
    view.m_RegionControlCancelButton = AddButton(buttons, "CancelRegionButton", &Texts.common.Cancel);
    view.m_RegionControlApplyButton = AddButton(buttons, "ApplyRegionButton", &Texts.common.Apply, Look::Primary);
}

Ref<UserReport> AddReportPanel(SceneObject& on)
{
    const auto report = on.Add<UserReport>();
    auto& panel = AddPopup(on, "ReportUserPanel", {900, 0});
    report->m_ReportUserPanel = panel.Parent();
    const auto& texts = Texts.ServerListView;
    AddText(panel, "Title", &texts.ReportingUserTitle, TitleSize);
    AddText(panel, "Target", &texts.ReportingUserTarget, BodySize, Muted);
    report->m_Targets = AddPickList(panel, "Targets", 300, 72);
    AddText(panel, "ExtraStep", &texts.ReportingExtraSteps, SmallSize, Muted);
    AddText(panel, "Reason", &texts.ReportingReason, BodySize, Muted);
    report->m_ReportUserReasonDropdown = AddDropDown(panel, "ReasonDropDown", {});
    AddText(panel, "Warning", &texts.ReportingWarning, BodySize, Bad);
    auto& buttons = AddRow(panel, "Buttons");
    report->m_ReportUserCancelButton = AddButton(buttons, "CancelReportButton", &Texts.common.Cancel);
    report->m_ReportUserSubmitButton = AddButton(buttons, "SubmitReportButton", &Texts.common.Submit, Look::Primary);
    return report;
}

void AddServerListView(SceneObject& on)
{
    const auto view = AddView<ServerListView>(on, "ServerListView");
    const auto page = AddPage(*view, &Texts.Multiplayer.Multiplayer);
    const auto& texts = Texts.ServerListView;
    view->m_ReportUserButton = AddButton(page.Head, "ReportUserButton", &texts.ReportUser, Look::Plain, Vec2{190, PageHeadHeight});
    view->m_SwitchRegionButton = AddButton(page.Head, "SwitchRegionButton", &texts.SwitchRegion, Look::Plain, Vec2{190, PageHeadHeight});
    view->m_RefreshButton = AddButton(page.Head, "RefreshButton", "", Look::Plain, Vec2{PageHeadHeight, PageHeadHeight});
    AddImage(view->m_RefreshButton->Object(), "Icon", Drawing("controls/reload"), Vec2{32, 32}, Light)->m_StopsTouches = false;
    view->m_CreateServerButton = AddButton(page.Head, "CreateServerButton", &texts.CreateServer, Look::Primary, Vec2{320, PageHeadHeight});

    auto& body = AddArea(page.Controls, "Body", page.Rest);
    auto& head = AddArea(body, "HeadPlace", {Hang::AlongTop, {}, {0, 40}});
    head.Add<ListLayout>(ListLayout::Direction::Down, 0.0f, Margins(0, 0, 20, 0));
    const auto heads = AddServerRow(head, "Head", 40, Muted);
    const auto& labels = Texts.Multiplayer;
    for (const auto& [cell, label] : {std::pair{heads->m_PrivateText, &labels.Private},
                                      {heads->m_ServerName, &labels.ServerName},
                                      {heads->m_GameMode, &labels.GameMode},
                                      {heads->m_Difficulty, &labels.Difficulty},
                                      {heads->m_Players, &labels.Players},
                                      {heads->m_PingText, &labels.Ping}})
        cell->SetText(label);
    auto& rows = AddList(body, "Rooms", Margins(0, 52, 0, 56));
    view->m_ServerListBody = rows;
    view->m_AddRow = [&rows] { return AddRoomRow(rows); };
    view->m_NoRoomsText = AddText(body, "NoRooms", &texts.NoRooms, BodySize, Muted, Spot(), TextAlign::Center);

    auto& foot = AddArea(body, "Foot", {Hang::AlongBottom, {}, {0, 40}});
    foot.Add<ListLayout>(ListLayout::Direction::Across, 12.0f);
    view->m_PlayerPingImage = AddImage(foot, "PingImage", {}, Vec2{32, 32});
    view->m_PlayerPingText = AddText(foot, "Ping", "", BodySize, Muted, Vec2{260, 40});
    view->m_ConnectedPlayersText = AddText(foot, "ConnectedPlayers", "", BodySize, Muted, Spot(), TextAlign::Right);

    view->m_UserReport = AddReportPanel(*view->m_ViewObject);
    AddRegionPanel(*view->m_ViewObject, *view);
    view->m_LoadingScreen = AddWaiting(*view->m_ViewObject, "LoadingScreen");
}

void AddCreateServerView(SceneObject& on)
{
    const auto view = AddView<CreateServerView>(on, "CreateServerView");
    const auto& texts = Texts.CreateServerView;
    const auto& labels = Texts.Multiplayer;
    const auto page = AddPage(*view, &texts.CreateServer, FormWidth);
    view->m_TitleText = page.Title;
    const Vec2 tab{240, PageHeadHeight}, besideToggle{380, ControlHeight};
    view->m_GeneralServerSettingsButton = AddButton(page.Head, "GeneralSettingsButton", &texts.GeneralSettings, Look::Plain, tab);
    view->m_AdvancedServerSettingsButton = AddButton(page.Head, "AdvancedSettingsButton", &texts.AdvancedSettings, Look::Plain, tab);
    const auto addForm = [&](const char* name) -> SceneObject& {
        return AddPanel(page.Controls, name, {Hang::AlongTop, {0, PageHeadHeight + 24}, {0, 0}});
    };
    auto& general = addForm("GeneralForm");
    view->m_GeneralServerSettingsForm = general;
    view->m_ServerNameInputField = AddField(AddLine(general, "Name", labels.ServerName), "ServerNameField", "", Spot());
    view->m_ServerNameInputField->m_Longest = LongestName;
    auto& closed = AddLine(general, "Private", labels.Private);
    view->m_PrivateServerToggle = AddToggle(closed, "PrivateToggle");
    view->m_PrivateServerPasswordInputField = AddField(closed, "PasswordField", &labels.Password, besideToggle);
    view->m_PrivateServerPasswordInputField->m_Longest = LongestName;
    view->m_MatchChoice = AddMatchChoice(general);

    auto& advanced = addForm("AdvancedForm");
    view->m_AdvancedServerSettingsForm = advanced;
    view->m_MOTDInputField = AddField(AddLine(advanced, "MOTD", labels.MOTD), "MOTDField", "", Spot());
    view->m_MOTDInputField->m_Longest = Multiplayer::RoomRules::MaxMessageLength;
    auto& ping = AddLine(advanced, "PingLimit", labels.PingLimit);
    view->m_PingLimitToggle = AddToggle(ping, "PingLimitToggle");
    view->m_PingLimitDropdown = AddDropDown(ping, "PingLimitDropDown", {}, besideToggle);
    auto& level = AddLine(advanced, "LevelLimit", labels.LevelLimit);
    view->m_LevelLimitToggle = AddToggle(level, "LevelLimitToggle");
    view->m_LevelLimitInputField = AddField(level, "LevelLimitField", "", besideToggle);
    view->m_LevelLimitInputField->m_DigitsOnly = true;

    auto& foot = AddArea(page.Controls, "Foot", {Hang::AlongBottom, {}, {0, 88}});
    foot.Add<ListLayout>(ListLayout::Direction::Across, Gap);
    view->m_ErrorText = AddText(foot, "Error", "", BodySize, Bad, Spot());
    view->m_CreateServerButton = AddButton(foot, "SubmitServerButton", &texts.CreateServer, Look::Primary, Vec2{360, 88});
    view->m_CreatingServerLoadingScreen = AddWaiting(*view->m_ViewObject, "CreatingServer");
}
}

WaitSheet AddWaiting(SceneObject& on, const char* name)
{
    auto& sheet = AddWaitSheet(on, name);
    const auto text = AddText(sheet, "Text", "", LabelSize, Light, {Hang::Middle, {0, -88}, {900, 60}}, TextAlign::Center);
    return {sheet, text};
}

Ref<PickList> AddPickList(SceneObject& on, const char* name, float height, float rowHeight)
{
    auto& rows = AddList(on, name, {Hang::AlongTop, {}, {0, height}});
    const auto list = rows.Parent()->Add<PickList>();
    list->m_Rows = rows;
    list->m_AddRow = [&rows, rowHeight](const std::string& text) {
        const auto row = AddButton(rows, "Row", text, Look::Quiet, {Hang::AlongTop, {}, {0, rowHeight}});
        row->Caption()->m_Style.Align = TextAlign::Left;
        row->Caption()->m_SmallestSize = 0;    // it may have two lines
        return row;
    };
    list->m_Mark = Select;
    return list;
}

Ref<MatchChoice> AddMatchChoice(SceneObject& on)
{
    const auto choice = on.Add<MatchChoice>();
    choice->m_MaxPlayersSelector = AddSelector(on, "MaxPlayersSelector", &Texts.Multiplayer.MaxPlayers);
    choice->m_GameModeSelector = AddSelector(on, "GameModeSelector", &Texts.Multiplayer.GameMode);
    choice->m_GameModeSelectButton = AddButton(on, "SelectGameModeButton", &Texts.Multiplayer.SelectGameMode, Look::Quiet);
    choice->m_DifficultySelector = AddSelector(on, "DifficultySelector", &Texts.Multiplayer.Difficulty);
    return choice;
}

Ref<UsersPage> AddUsersPage(SceneObject& on)
{
    const auto page = on.Add<UsersPage>();
    AddText(on, "Title", &Texts.ServerLobbyView.Users, TitleSize);
    page->m_Users = AddPickList(on, "Users", 240);
    auto& buttons = AddRow(on, "Buttons");
    page->m_KickButton = AddButton(buttons, "KickButton", &Texts.ServerLobbyView.Kick);
    page->m_BanButton = AddButton(buttons, "BanButton", &Texts.ServerLobbyView.Ban);
    return page;
}

Ref<InGameAdminView> AddInGameAdminView(SceneObject& on)
{
    const auto view = AddView<InGameAdminView>(on, "InGameAdminView");
    auto& panel = AddPopupPanel(*view->m_ViewObject, 760);
    view->m_UsersPage = AddUsersPage(panel);
    AddButton(panel, "ExitButton", &Texts.common.close, Look::Quiet)->OnClick().Add(view.Get(), &ViewBase::Escape);
    return view;
}

void AddRoomPages(SceneObject& on, MainView& main)
{
    main.m_MultiplayerGate = main.m_ViewObject->Add<MultiplayerGate>();
    main.m_MultiplayerGate->m_LoadingIndicator = AddWaiting(*main.m_ViewObject, "LoadingIndicator");
    AddServerListView(on);
    AddCreateServerView(on);
}
}
