#include "content/screens/rooms.h"

#include "content/screens/page.h"
#include "content/screens/style.h"
#include "content/screens/view.h"
#include "engine/interface/list_layout.h"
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

using namespace Korvane;
using namespace Korvane::View;
using namespace Style;

namespace {
constexpr float FormWidth = 1000;
constexpr int LongestName = 32, LongestAddress = 160;    // characters
constexpr float ModeWidth = 340, DifficultyWidth = 240, PlayersWidth = 130, PingWidth = 100, PrivateWidth = 110;

/// A label, and what it speaks of at the right.
Ref<Label> AddLine(SceneObject& form, const char* name, const std::function<void(SceneObject&)>& addControl)
{
    auto& row = AddRow(form, name);
    const auto label = AddText(row, "Label", "", BodySize, Muted, Spot());
    addControl(row);
    return label;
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
    auto& locked = row->m_Players->Object().AddChild("Locked");
    locked.Add<Area>(Vec2{PlayersWidth + 20, 40});
    locked.Add<Image>(Bad, 10.0f)->m_StopsTouches = false;
    row->m_LockedText = AddText(locked, "Text", "", SmallSize, Ink, Margins(6, 0));
    row->m_LockedText->m_Style.Align = TextAlign::Center;
    return row;
}

void AddRegionPanel(SceneObject& on, ServerListView& view)
{
    auto& veil = on.AddChild("RegionControlPanel");
    veil.Add<Area>(Spot());
    view.m_RegionControlPanel = veil;
    auto& panel = AddPopupPanel(veil, 860);
    view.m_RegionControlTitleText = AddText(panel, "Title", "", TitleSize);
    view.m_RegionControlInfoText = AddText(panel, "Info", "", BodySize, Muted);
    view.m_RegionControlRegionSelector = AddSelector(panel, "RegionSelector", "");
    view.m_FriendsServerLabel = AddText(panel, "FriendsServer", "", BodySize, Muted);
    // What `./serve` shows to whoever starts it.
    view.m_FriendsServerField = AddField(panel, "FriendsServerField", "192.168.0.7:28100#...");
    view.m_FriendsServerField->m_Longest = LongestAddress;
    auto& buttons = AddRow(panel, "Buttons");
    view.m_RegionControlCancelButton = AddButton(buttons, "CancelRegionButton", "");
    view.m_RegionControlApplyButton = AddButton(buttons, "ApplyRegionButton", "", Look::Primary);
    veil.SetActive(false);
}

Ref<UserReport> AddReportPanel(SceneObject& on)
{
    const auto report = on.Add<UserReport>();
    auto& veil = on.AddChild("ReportUserPanel");
    veil.Add<Area>(Spot());
    report->m_ReportUserPanel = veil;
    auto& panel = AddPopupPanel(veil, 900);
    report->m_ReportUserTitleText = AddText(panel, "Title", "", TitleSize);
    report->m_ReportUserTargetUserLabel = AddText(panel, "Target", "", BodySize, Muted);
    report->m_Targets = AddPickList(panel, "Targets", 300, 72);
    report->m_ReportUserExtraStepText = AddText(panel, "ExtraStep", "", SmallSize, Muted);
    report->m_ReportUserReasonLabel = AddText(panel, "Reason", "", BodySize, Muted);
    report->m_ReportUserReasonDropdown = AddDropDown(panel, "ReasonDropDown", {});
    report->m_ReportUserWarningText = AddText(panel, "Warning", "", BodySize, Bad);
    auto& buttons = AddRow(panel, "Buttons");
    report->m_ReportUserCancelButton = AddButton(buttons, "CancelReportButton", "");
    report->m_ReportUserSubmitButton = AddButton(buttons, "SubmitReportButton", "", Look::Primary);
    veil.SetActive(false);
    return report;
}

void AddServerListView(SceneObject& on)
{
    const auto view = AddView<ServerListView>(on, "ServerListView");
    const auto page = AddPage(*view->m_ViewObject);
    view->m_ExitButton = page.Back;
    view->m_TitleText = AddTitle(page);
    view->m_ReportUserButton = AddButton(page.Head, "ReportUserButton", "", Look::Plain, Vec2{190, PageHeadHeight});
    view->m_SwitchRegionButton = AddButton(page.Head, "SwitchRegionButton", "", Look::Plain, Vec2{190, PageHeadHeight});
    view->m_RefreshButton = AddButton(page.Head, "RefreshButton", "", Look::Plain, Vec2{PageHeadHeight, PageHeadHeight});
    AddImage(view->m_RefreshButton->Object(), "Icon", Drawing("controls/reload"), Vec2{32, 32}, Light)->m_StopsTouches = false;
    view->m_CreateServerButton = AddButton(page.Head, "CreateServerButton", "", Look::Primary, Vec2{320, PageHeadHeight});

    auto& body = page.Controls.AddChild("Body");
    body.Add<Area>(page.Rest);
    auto& head = body.AddChild("HeadPlace");
    head.Add<Area>(Spot(Hang::AlongTop, {}, {0, 40}));
    head.Add<ListLayout>(ListLayout::Direction::Down, 0.0f, Margins(0, 0, 20, 0));
    view->m_ServerListHead = AddServerRow(head, "Head", 40, Muted);
    auto& rows = AddList(body, "Rooms", Margins(0, 52, 0, 56));
    view->m_ServerListBody = rows;
    view->m_AddRow = [&rows] { return AddRoomRow(rows); };
    view->m_NoRoomsText = AddText(body, "NoRooms", "", BodySize, Muted, Spot());
    view->m_NoRoomsText->m_Style.Align = TextAlign::Center;

    auto& foot = body.AddChild("Foot");
    foot.Add<Area>(Spot(Hang::AlongBottom, {}, {0, 40}));
    foot.Add<ListLayout>(ListLayout::Direction::Across, 12.0f);
    view->m_PlayerPingImage = AddImage(foot, "PingImage", {}, Vec2{32, 32});
    view->m_PlayerPingText = AddText(foot, "Ping", "", BodySize, Muted, Vec2{260, 40});
    view->m_ConnectedPlayersText = AddText(foot, "ConnectedPlayers", "", BodySize, Muted, Spot());
    view->m_ConnectedPlayersText->m_Style.Align = TextAlign::Right;

    view->m_UserReport = AddReportPanel(*view->m_ViewObject);
    AddRegionPanel(*view->m_ViewObject, *view);
    view->m_LoadingScreen = AddWaiting(*view->m_ViewObject, "LoadingScreen");
}

void AddCreateServerView(SceneObject& on)
{
    const auto view = AddView<CreateServerView>(on, "CreateServerView");
    const auto page = AddPage(*view->m_ViewObject, FormWidth);
    view->m_ExitButton = page.Back;
    view->m_TitleText = AddTitle(page);
    view->m_GeneralServerSettingsButton = AddButton(page.Head, "GeneralSettingsButton", "", Look::Plain, Vec2{240, PageHeadHeight});
    view->m_AdvancedServerSettingsButton = AddButton(page.Head, "AdvancedSettingsButton", "", Look::Plain, Vec2{240, PageHeadHeight});
    const auto addForm = [&](const char* name) -> SceneObject& {
        auto& form = AddPanel(page.Controls, name, {Hang::AlongTop, {0, PageHeadHeight + 24}, {0, 0}});
        return form;
    };
    auto& general = addForm("GeneralForm");
    view->m_GeneralServerSettingsForm = general;
    view->m_ServerNameLabel =
        AddLine(general, "Name", [&](SceneObject& row) { view->m_ServerNameInputField = AddField(row, "ServerNameField", "", Spot()); });
    view->m_ServerNameInputField->m_Longest = LongestName;
    view->m_PrivateServerLabel = AddLine(general, "Private", [&](SceneObject& row) {
        view->m_PrivateServerToggle = AddToggle(row, "PrivateToggle");
        view->m_PrivateServerPasswordInputField = AddField(row, "PasswordField", "", Vec2{380, ControlHeight});
        view->m_PrivateServerPasswordInputField->m_Longest = LongestName;
    });
    view->m_MatchChoice = AddMatchChoice(general);

    auto& advanced = addForm("AdvancedForm");
    view->m_AdvancedServerSettingsForm = advanced;
    view->m_MOTDLabel =
        AddLine(advanced, "MOTD", [&](SceneObject& row) { view->m_MOTDInputField = AddField(row, "MOTDField", "", Spot()); });
    view->m_MOTDInputField->m_Longest = Korvane::Multiplayer::RoomRules::LongestMessage;
    view->m_PingLimitLabel = AddLine(advanced, "PingLimit", [&](SceneObject& row) {
        view->m_PingLimitToggle = AddToggle(row, "PingLimitToggle");
        view->m_PingLimitDropdown = AddDropDown(row, "PingLimitDropDown", {}, Vec2{380, ControlHeight});
    });
    view->m_LevelLimitLabel = AddLine(advanced, "LevelLimit", [&](SceneObject& row) {
        view->m_LevelLimitToggle = AddToggle(row, "LevelLimitToggle");
        view->m_LevelLimitInputField = AddField(row, "LevelLimitField", "", Vec2{380, ControlHeight});
        view->m_LevelLimitInputField->m_DigitsOnly = true;
    });

    auto& foot = page.Controls.AddChild("Foot");
    foot.Add<Area>(Spot(Hang::AlongBottom, {}, {0, 88}));
    foot.Add<ListLayout>(ListLayout::Direction::Across, Gap);
    view->m_ErrorText = AddText(foot, "Error", "", BodySize, Bad, Spot());
    view->m_CreateServerButton = AddButton(foot, "SubmitServerButton", "", Look::Primary, Vec2{360, 88});
    view->m_CreatingServerLoadingScreen = AddWaiting(*view->m_ViewObject, "CreatingServer");
}
}

WaitSheet AddWaiting(SceneObject& on, const char* name)
{
    auto& sheet = AddWaitSheet(on, name);
    const auto text = AddText(sheet, "Text", "", LabelSize, Light, {Hang::Middle, {0, -88}, {900, 60}});
    text->m_Style.Align = TextAlign::Center;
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
    return list;
}

Ref<MatchChoice> AddMatchChoice(SceneObject& on)
{
    const auto choice = on.Add<MatchChoice>();
    choice->m_MaxPlayersSelector = AddSelector(on, "MaxPlayersSelector", "");
    choice->m_GameModeSelector = AddSelector(on, "GameModeSelector", "");
    choice->m_GameModeSelectButton = AddButton(on, "SelectGameModeButton", "", Look::Quiet);
    choice->m_DifficultySelector = AddSelector(on, "DifficultySelector", "");
    return choice;
}

Ref<UsersPage> AddUsersPage(SceneObject& on)
{
    const auto page = on.Add<UsersPage>();
    page->m_TitleText = AddText(on, "Title", "", TitleSize);
    page->m_Users = AddPickList(on, "Users", 240);
    auto& buttons = AddRow(on, "Buttons");
    page->m_KickButton = AddButton(buttons, "KickButton", "");
    page->m_BanButton = AddButton(buttons, "BanButton", "");
    return page;
}

Ref<InGameAdminView> AddInGameAdminView(SceneObject& on)
{
    const auto view = AddView<InGameAdminView>(on, "InGameAdminView");
    auto& panel = AddPopupPanel(*view->m_ViewObject, 760);
    view->m_UsersPage = AddUsersPage(panel);
    view->m_ExitButton = AddButton(panel, "ExitButton", "", Look::Quiet);
    return view;
}

void AddRoomPages(SceneObject& on, MainView& main)
{
    main.m_MultiplayerGate = main.m_ViewObject->Add<MultiplayerGate>();
    main.m_MultiplayerGate->m_LoadingIndicator = AddWaiting(*main.m_ViewObject, "LoadingIndicator");
    AddServerListView(on);
    AddCreateServerView(on);
}
