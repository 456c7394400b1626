#include "content/screens/color_picker.h"
#include "content/screens/menu.h"
#include "content/screens/page.h"
#include "content/screens/rooms.h"
#include "content/screens/style.h"
#include "content/screens/view.h"
#include "engine/interface/grid_layout.h"
#include "engine/interface/list_layout.h"
#include "game/battle/display_chat.h"
#include "game/frame/language_manager.h"
#include "game/menus/color_picker.h"
#include "game/menus/preview_character.h"
#include "game/menus/rooms/lobby_stage.h"
#include "game/menus/rooms/match_choice.h"
#include "game/menus/rooms/pick_list.h"
#include "game/menus/rooms/player_slot.h"
#include "game/menus/rooms/room_control_panel.h"
#include "game/menus/rooms/server_lobby_view.h"
#include "game/menus/rooms/user_profile_panel.h"
#include "game/menus/rooms/users_page.h"

namespace Korvane {
using namespace View;
using namespace Style;

namespace {
const auto& Texts = LanguageManager::Data();
constexpr float ChatWidth = 400, Top = TopBarHeight + 20, HeadHeight = 72, Bottom = 32;
constexpr float BarHeight = 52, CardHeight = 300, WeaponHeight = 76;
constexpr int LongestMessage = 200;    // characters

SceneObject& AddBox(SceneObject& on, const char* name, Spot spot, Color tint, float corner = Corner)
{
    auto& box = AddArea(on, name, spot);
    box.Add<Image>(tint, corner)->m_StopsTouches = false;
    return box;
}

Ref<Image> AddIcon(SceneObject& on, const char* name, Spot spot, Drawing picture = {}, Color tint = {})
{
    const auto icon = AddImage(on, name, std::move(picture), spot, tint);
    icon->m_StopsTouches = false;
    return icon;
}

PlayerSlot::WeaponBox AddWeaponBox(SceneObject& card, const char* name, float down)
{
    const auto button = AddButton(card, name, "", Look::Quiet, {Hang::AlongTop, {12, down}, {0, WeaponHeight}});
    auto& on = button->Object();
    PlayerSlot::WeaponBox box;
    box.Button = button;
    box.WeaponSprite = AddIcon(on, "WeaponSprite", {Hang::Left, {48, 0}, {150, 60}});
    box.UpgradedLevel = AddText(on, "UpgradedLevel", "", SmallSize, Tier, {Hang::TopLeft, {10, 6}, {44, 24}});
    box.UpgradedLevel->m_Style.IsBold = true;
    auto& gadgets = AddArea(on, "Gadgets", {Hang::Right, {8, 0}, {70, 68}});
    gadgets.Add<GridLayout>(Vec2{32, 32}, Vec2{4, 4}, Margins(), 2);
    for (auto& gadget : box.Gadgets)
        gadget = AddIcon(AddBox(gadgets, "Gadget", Vec2{}, Ink.WithAlpha(0.6f), 6), "Image", Margins(3));
    return box;
}

void AddBar(SceneObject& container, PlayerSlot& slot)
{
    auto& bar = AddArea(container, "Bar", {Hang::AlongTop, {}, {0, BarHeight}});
    bar.Add<ListLayout>(ListLayout::Direction::Across, 6.0f, Margins(12, 0, 6, 0));
    const auto addWord = [&](SceneObject& on, const char* name, Wording words) {
        const auto word = AddText(on, name, std::move(words), SmallSize, Light, Vec2{});
        word->Get<Area>()->SetFit(Fit::Both);
        word->m_Style.IsBold = true;
        return word;
    };
    const auto addBadge = [&](SceneObject& on, const char* name, Spot spot, Wording words) {
        auto& badge = AddBox(on, name, spot, Ink, 8);
        badge.Get<Area>()->SetFit(Fit::Width);
        badge.Add<ListLayout>(ListLayout::Direction::Across, 0.0f, Margins(8, 0));
        return addWord(badge, "Text", std::move(words));
    };
    slot.m_PlayerNameText = AddText(bar, "PlayerName", "", BodySize, Light, Spot());
    slot.m_PlayerNameText->m_Style.IsBold = true;
    slot.m_PlayerNameText->m_SmallestSize = 14;
    slot.m_HostText = addBadge(bar, "HostIndicator", Vec2{0, 30}, &Texts.ServerLobbyView.Host);
    slot.m_PlayerTypeText = addBadge(container, "PlayerType", {Hang::TopLeft, {0, BarHeight + 6}, {0, 30}}, "");
    slot.m_PingImage = AddIcon(bar, "Ping", Vec2{26, 26});
    slot.m_PingText = addWord(bar, "PingText", "");
    slot.m_UserProfileButton = AddButton(bar, "UserProfileButton", "", Look::Quiet, Vec2{42, 42});
    AddIcon(slot.m_UserProfileButton->Object(), "Icon", Vec2{26, 26}, Drawing("controls/profile"), Light);
}

void AddCard(SceneObject& container, PlayerSlot& slot)
{
    auto& card = AddBox(container, "Card", {Hang::AlongBottom, {}, {0, CardHeight}}, Panel.WithAlpha(0.92f));
    slot.m_PerkImage = AddIcon(card, "Perk", {Hang::TopLeft, {14, 12}, {48, 48}});
    slot.m_PerkText = AddText(card, "PerkText", "", SmallSize, Light, {Hang::TopLeft, {72, 10}, {170, 52}});
    slot.m_CharacterUpgradeText = AddText(card, "CharacterUpgrade", "", 14, Muted, {Hang::TopRight, {12, 4}, {84, 64}}, TextAlign::Right);
    slot.m_Weapons[0] = AddWeaponBox(card, "PrimaryWeapon", 70);
    slot.m_Weapons[1] = AddWeaponBox(card, "SecondaryWeapon", 70 + WeaponHeight + 8);
    auto& items = AddArea(card, "Equipment", {Hang::AlongBottom, {12, 14}, {0, 38}});
    items.Add<GridLayout>(Vec2{0, 38}, Vec2{4, 0}, Margins(), 8);
    for (auto& item : slot.m_Equipment)
        item = AddIcon(AddBox(items, "Item", Vec2{}, Ink.WithAlpha(0.6f), 6), "Image", Margins(4));
}

/// Over the card, when somebody asks what his weapon has.
void AddUpgradeDetail(SceneObject& container, PlayerSlot& slot)
{
    auto& detail = AddPanel(container, "WeaponUpgradeDetail", {Hang::AlongBottom, {}, {0, 0}});
    detail.Get<Image>()->SetTint(Panel);
    slot.m_WeaponUpgradeDetail = detail;
    slot.m_DetailImage = AddIcon(detail, "WeaponImage", {Hang::AlongTop, {}, {0, 70}});
    slot.m_DetailName = AddText(detail, "WeaponName", "", BodySize);
    slot.m_DetailText = AddText(detail, "UpgradeDetail", "", SmallSize, Muted);
    slot.m_DetailCloseButton = AddButton(detail, "CloseButton", &Texts.common.close, Look::Quiet, {Hang::AlongTop, {}, {0, 48}});
    detail.SetActive(false);
}

/// On the card's upper edge, below the soldier's feet.
void AddMarks(SceneObject& container, PlayerSlot& slot)
{
    auto& ready = AddBox(container, "Ready", {Hang::Bottom, {0, CardHeight - 6}, {140, 38}}, Good, 19);
    slot.m_Ready = ready;
    const auto text = AddText(ready, "Text", &Texts.ServerLobbyView.Ready, BodySize, Ink, Margins(8, 0), TextAlign::Center);
    text->m_Style.IsBold = true;
    text->m_SmallestSize = 14;
    auto& changing = AddBox(container, "ChangingEquipment", {Hang::Bottom, {0, CardHeight - 6}, {80, 38}}, Ink, 19);
    slot.m_ChangingEquipment = changing;
    AddIcon(changing, "Icon", Vec2{26, 26}, Drawing("controls/swap"), Light);
    slot.m_OpenColorPickerButton =
        AddButton(container, "OpenColorPickerButton", "", Look::Quiet, {Hang::BottomLeft, {4, CardHeight + 12}, {52, 52}});
    AddIcon(slot.m_OpenColorPickerButton->Object(), "Icon", Vec2{30, 30}, Drawing("controls/colour"), Light);
}

Ref<PlayerSlot> AddPlayerSlot(SceneObject& slots, int number, const Ref<PreviewCharacter>& soldier)
{
    auto& object = AddArea(slots, "Slot" + std::to_string(number), Spot());
    const auto slot = object.Add<PlayerSlot>();
    slot->m_PreviewCharacter = soldier;
    slot->m_Background = AddBox(object, "Background", {Hang::AlongTop, {}, {0, BarHeight}}, Muted, 10).Get<Image>();
    auto& empty = AddArea(object, "EmptyContainer", Spot());
    slot->m_EmptyContainer = empty;
    const Spot bar{Hang::AlongTop, {}, {0, BarHeight}};
    AddText(empty, "PlayerName", &Texts.ServerLobbyView.Empty, BodySize, Light.WithAlpha(0.7f), bar, TextAlign::Center);
    AddIcon(empty, "Nobody", {Hang::Bottom, {0, CardHeight + 36}, {168, 420}}, Drawing("controls/nobody"), Light.WithAlpha(0.25f));
    const auto place = AddBox(empty, "Card", {Hang::AlongBottom, {}, {0, CardHeight}}, Panel.WithAlpha(0.45f)).Get<Image>();
    place->m_BorderTint = Edge;
    place->m_BorderWidth = 2;
    auto& container = AddArea(object, "Container", Spot());
    slot->m_Container = container;
    AddBar(container, *slot);
    AddCard(container, *slot);
    AddMarks(container, *slot);
    AddUpgradeDetail(container, *slot);
    container.SetActive(false);
    return slot;
}

void AddHead(SceneObject& on, ServerLobbyView& view)
{
    auto& head = on.AddChild("Head");
    Spot spot(Hang::AlongTop, {0, Top}, {0, HeadHeight});
    spot.Low.x = PageSide;
    spot.High.x = -(PageSide + ChatWidth + 32);
    head.Add<Area>(spot);
    head.Add<ListLayout>(ListLayout::Direction::Across, Gap);
    view.m_ExitButton = AddButton(head, "LeaveButton", &Texts.ServerLobbyView.Leave, Look::Plain, Vec2{150, HeadHeight});
    const auto title = AddOutlined(head, "Title", TitleSize, Light, Vec2{190, HeadHeight}, TextAlign::Left);
    title->SetText(&Texts.ServerLobbyView.MultiplayerLobby);
    title->m_SmallestSize = SmallSize;
    auto& info = AddBox(head, "Info", Spot(), Panel.WithAlpha(0.92f));
    view.m_GameModeImage = AddIcon(info, "GameModeImage", {Hang::AlongLeft, {4, 4}, {116, 0}});
    view.m_ServerNameText = AddText(info, "ServerName", "", 24, Light, Margins(136, 6, 12, 34));
    view.m_ServerNameText->m_SmallestSize = 14;
    auto& facts = AddArea(info, "Facts", Margins(136, 38, 12, 6));
    facts.Add<ListLayout>(ListLayout::Direction::Across, 8.0f);
    for (auto* fact : {&view.m_GameModeText, &view.m_DifficultyText, &view.m_MaxPlayersText, &view.m_PrivateText}) {
        *fact = AddText(facts, "Fact", "", SmallSize, Muted, Spot());
        (*fact)->m_SmallestSize = 13;
    }
}

void AddSide(SceneObject& on, ServerLobbyView& view)
{
    auto& side = on.AddChild("Side");
    Spot spot(Hang::AlongRight, {PageSide, 0}, {ChatWidth, 0});
    spot.Low.y = Bottom;
    spot.High.y = -Top;
    side.Add<Area>(spot);
    side.Add<ListLayout>(ListLayout::Direction::Down, Gap);
    view.m_ServerOptionsButton =
        AddButton(side, "ServerOptionsButton", &Texts.ServerLobbyView.ServerSettings, Look::Plain, {Hang::AlongTop, {}, {0, HeadHeight}});

    auto& talk = AddBox(side, "Chat", Spot(), Panel.WithAlpha(0.92f));
    const auto chat = talk.Add<DisplayChat>();
    view.m_Chat = chat;
    auto& lines = AddList(talk, "Messages", Margins(16, 16, 8, 84));
    chat->m_ChatMessageContainer = lines;
    chat->m_ChatScrollRect = lines.Parent()->Get<ScrollView>();
    auto& writing = AddArea(talk, "Writing", {Hang::AlongBottom, {12, 12}, {0, 56}});
    writing.Add<ListLayout>(ListLayout::Direction::Across, 8.0f);
    chat->m_ChatMessageInputField = AddField(writing, "ChatMessageInputField", &Texts.Multiplayer.Chat.ChatMessage);
    chat->m_ChatMessageInputField->m_Longest = LongestMessage;
    chat->m_SendChatMessageButton = AddButton(writing, "SendChatMessageButton", &Texts.Multiplayer.Chat.Send, Look::Quiet, Vec2{124, 56});

    view.m_EquipmentButton = AddButton(side, "EquipmentButton", &Texts.mainView.equipment);
    view.m_PlayButton = AddButton(side, "LobbyPlayButton", "", Look::Primary, {Hang::AlongTop, {}, {0, 112}});
    view.m_PlayButton->Caption()->m_Style.Size = 44;
}

Ref<RoomControlPanel> AddControlPanel(SceneObject& on)
{
    const auto control = on.Add<RoomControlPanel>();
    auto& panel = AddPopup(on, "ServerControlPanel", {860, 0});
    control->m_Panel = panel.Parent();
    const auto addPage = [&](size_t number, const char* name) -> SceneObject& {
        auto& page = AddColumn(panel, name, {Hang::AlongTop, {}, {}});
        control->m_Pages[number] = page;
        return page;
    };
    auto& settings = addPage(0, "ServerSettings");
    AddText(settings, "Title", &Texts.ServerLobbyView.ServerSettings, TitleSize);
    control->m_MatchChoice = AddMatchChoice(settings);
    control->m_ApplyButton = AddButton(settings, "ApplyServerSettingsButton", &Texts.common.Apply, Look::Primary);
    control->m_UsersPage = AddUsersPage(addPage(1, "Users"));
    auto& banned = addPage(2, "BannedUsers");
    AddText(banned, "Title", &Texts.ServerLobbyView.BannedUsers, TitleSize);
    control->m_BannedUsers = AddPickList(banned, "BannedUsersList", 240);
    control->m_UnbanButton = AddButton(banned, "UnbanButton", &Texts.ServerLobbyView.Unban);

    auto& foot = AddRow(panel, "Foot");
    const auto addArrow = [&](const char* name, const char* icon) {
        const auto arrow = AddButton(foot, name, "", Look::Plain, Vec2{ControlHeight, ControlHeight});
        AddIcon(arrow->Object(), "Icon", Vec2{24, 24}, Drawing(icon), Light);
        return arrow;
    };
    control->m_PreviousButton = addArrow("PreviousPageButton", "controls/left");
    control->m_CloseButton = AddButton(foot, "CloseServerControlButton", &Texts.common.close);
    control->m_NextButton = addArrow("NextPageButton", "controls/right");
    return control;
}

Ref<UserProfilePanel> AddProfilePanel(SceneObject& on)
{
    const auto profile = on.Add<UserProfilePanel>();
    auto& panel = AddPopup(on, "UserProfilePanel", {1360, 0});
    profile->m_UserProfilePanel = panel.Parent();
    auto& columns = AddRow(panel, "Columns", 620);
    const auto addColumn = [&](const char* name) -> SceneObject& {
        auto& column = AddArea(columns, name, Spot());
        column.Add<ListLayout>(ListLayout::Direction::Down, 12.0f, Margins(), ListLayout::Align::Start);
        return column;
    };
    auto& totals = addColumn("Totals");
    profile->m_PlayerTypeText = AddText(totals, "PlayerType", "", SmallSize);
    profile->m_UserIDAndNicknameText = AddText(totals, "User", "", SmallSize, Light);
    profile->m_TotalGamePlayAndTimeText = AddText(totals, "Matches", "", SmallSize, Light);
    profile->m_TotalKillsText = AddText(totals, "Kills", "", SmallSize, Light);
    profile->m_CharacterUpgradesText = AddText(totals, "Upgrades", "", SmallSize, Light);
    profile->m_OwnedText = AddText(totals, "Owned", "", SmallSize, Light);
    auto& moments = addColumn("Moments");
    profile->m_BestVitalText = AddText(moments, "BestVital", "", BodySize);
    profile->m_BestVitalPerkImage = AddIcon(moments, "BestVitalPerk", Vec2{50, 50});
    profile->m_BestVitalDetailText = AddText(moments, "BestVitalDetail", "", SmallSize, Muted);
    profile->m_BestDamageText = AddText(moments, "BestDamage", "", BodySize);
    profile->m_BestDamageImage = AddIcon(moments, "BestDamageWeapon", Vec2{150, 50});
    profile->m_BestDamageWeaponNameText = AddText(moments, "BestDamageName", "", SmallSize, Light);
    profile->m_BestDamageWeaponDetailText = AddText(moments, "BestDamageDetail", "", SmallSize, Muted);
    profile->m_SkillsText = AddText(addColumn("Learned"), "Skills", "", SmallSize, Light);
    profile->m_ExitUserProfilePanelButton = AddButton(panel, "CloseProfileButton", &Texts.common.close, Look::Quiet);
    return profile;
}
}

void AddLobby(SceneObject& on, const std::vector<Ref<PreviewCharacter>>& soldiers, const Ref<PreviewCharacter>& own)
{
    const auto view = AddView<ServerLobbyView>(on, "ServerLobbyView");
    auto& controls = *view->m_ViewObject;
    controls.Add<LobbyStage>()->m_OwnSoldier = own->Object();
    auto& slots = AddArea(controls, "Slots", Margins(PageSide, Top + HeadHeight + 24, PageSide + ChatWidth + 32, Bottom));
    slots.Add<ListLayout>(ListLayout::Direction::Across, Gap);
    for (size_t i = 0; i < view->m_PlayerSlots.size(); ++i)
        view->m_PlayerSlots[i] = AddPlayerSlot(slots, static_cast<int>(i), soldiers.at(i));
    AddHead(controls, *view);
    AddSide(controls, *view);
    constexpr float PickerWidth = 484, PickerHeight = Bottom + CardHeight + 80;
    view->m_BesideLeftSoldiers = {Hang::BottomRight, {PageSide + ChatWidth + 32, PickerHeight}, {PickerWidth, 0}};
    view->m_BesideRightSoldiers = {Hang::BottomLeft, {PageSide, PickerHeight}, {PickerWidth, 0}};
    view->m_ColorPicker = AddColorPicker(controls, view->m_BesideLeftSoldiers);
    view->m_UserProfilePanel = AddProfilePanel(controls);
    view->m_ControlPanel = AddControlPanel(controls);
}
}
