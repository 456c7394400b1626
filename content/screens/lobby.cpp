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
constexpr float ChatWidth = 400;
constexpr float SpaceForChat = PageMargin + ChatWidth + 32;    // at the right side of the screen, with the gap beside the chat
constexpr float TopMargin = TopBarHeight + 20, HeaderHeight = 72, BottomMargin = 32;
constexpr float NameBarHeight = 52, CardHeight = 300, WeaponBoxHeight = 76;
constexpr float IconCornerRadius = 6, BadgeCornerRadius = 8, NameBarCornerRadius = 10, SignCornerRadius = 19;
constexpr Vec2 BadgeSize{ContentWidth, 30};    // as wide as its text
constexpr int MaxMessageLength = 200;          // characters

SceneObject& AddBox(SceneObject& parent, const char* name, AreaPlacement placement, Color tint, float cornerRadius = CornerRadius)
{
    auto& box = AddArea(parent, name, placement);
    box.Add<Image>(tint, cornerRadius)->m_StopsTouches = false;
    return box;
}

/// Adds the box with a weapon, its gadgets and the level of its upgrades. `top` is the distance from the top of the card.
PlayerSlot::WeaponBox AddWeaponBox(SceneObject& card, const char* name, float top)
{
    const auto button = AddButton(card, name, "", Look::Quiet, {Anchor::AlongTop, {12, top}, {Stretched, WeaponBoxHeight}});
    auto& object = button->Object();
    PlayerSlot::WeaponBox box;
    box.Button = button;
    box.WeaponSprite = AddIcon(object, "WeaponSprite", {}, {Anchor::Left, {48, 0}, {150, 60}});
    box.UpgradedLevel = AddText(object, "UpgradedLevel", "", SmallSize, TierColor, {Anchor::TopLeft, {10, 6}, {44, 24}});
    box.UpgradedLevel->m_Style.IsBold = true;
    auto& gadgets = AddArea(object, "Gadgets", {Anchor::Right, {8, 0}, {70, 68}});
    constexpr int Columns = 2;
    gadgets.Add<GridLayout>(Vec2{32, 32}, Vec2{4, 4}, Margins(), Columns);
    for (auto& icon : box.Gadgets) {
        auto& gadget = AddBox(gadgets, "Gadget", AutoSize, DarkColor.WithAlpha(0.6f), IconCornerRadius);
        icon = AddIcon(gadget, "Image", {}, Margins(3));
    }
    return box;
}

/// Adds a small bold text whose area is as large as the text.
Ref<Label> AddBoldText(SceneObject& parent, const char* name, ControlText text)
{
    const auto label = AddText(parent, name, std::move(text), SmallSize, LightColor, AutoSize);
    label->Get<Area>()->SetFit(Fit::Both);
    label->m_Style.IsBold = true;
    return label;
}

Ref<Label> AddBadge(SceneObject& parent, const char* name, AreaPlacement placement, ControlText text)
{
    auto& badge = AddBox(parent, name, placement, DarkColor, BadgeCornerRadius);
    badge.Get<Area>()->SetFit(Fit::Width);
    badge.Add<ListLayout>(ListLayout::Direction::Across, 0.0f, Margins(8, 0));
    return AddBoldText(badge, "Text", std::move(text));
}

/// Adds the bar above the soldier, which describes the player, and below the bar the badge of developers and contributors.
void AddNameBar(SceneObject& parent, PlayerSlot& slot)
{
    auto& bar = AddArea(parent, "Bar", FullWidth(NameBarHeight));
    bar.Add<ListLayout>(ListLayout::Direction::Across, 6.0f, Margins(12, 0, 6, 0));
    slot.m_PlayerNameText = AddText(bar, "PlayerName", "", BodySize, LightColor, Fill);
    slot.m_PlayerNameText->m_Style.IsBold = true;
    slot.m_PlayerNameText->m_MinSize = 14;
    slot.m_HostText = AddBadge(bar, "HostIndicator", BadgeSize, &Texts.ServerLobbyView.Host);
    const AreaPlacement belowBar{Anchor::TopLeft, {0, NameBarHeight + 6}, BadgeSize};
    slot.m_PlayerTypeText = AddBadge(parent, "PlayerType", belowBar, "");
    slot.m_PingImage = AddIcon(bar, "Ping", {}, Vec2{26, 26});
    slot.m_PingText = AddBoldText(bar, "PingText", "");
    slot.m_UserProfileButton = AddButton(bar, "UserProfileButton", "", Look::Quiet, Vec2{42, 42});
    AddIcon(slot.m_UserProfileButton->Object(), "Icon", Drawing("controls/profile"), Vec2{26, 26}, LightColor);
}

/// Adds the card below the soldier: the player's perk, weapons and other equipment.
void AddEquipmentCard(SceneObject& parent, PlayerSlot& slot)
{
    auto& card = AddBox(parent, "Card", {Anchor::AlongBottom, {}, {Stretched, CardHeight}}, PanelColor.WithAlpha(0.92f));
    slot.m_PerkImage = AddIcon(card, "Perk", {}, {Anchor::TopLeft, {14, 12}, {48, 48}});
    slot.m_PerkText = AddText(card, "PerkText", "", SmallSize, LightColor, {Anchor::TopLeft, {72, 10}, {170, 52}});
    slot.m_CharacterUpgradeText =
        AddText(card, "CharacterUpgrade", "", 14, MutedColor, {Anchor::TopRight, {12, 4}, {84, 64}}, TextAlign::Right);
    constexpr float WeaponsTop = 70;
    slot.m_Weapons[0] = AddWeaponBox(card, "PrimaryWeapon", WeaponsTop);
    slot.m_Weapons[1] = AddWeaponBox(card, "SecondaryWeapon", WeaponsTop + WeaponBoxHeight + 8);
    auto& items = AddArea(card, "Equipment", {Anchor::AlongBottom, {12, 14}, {Stretched, 38}});
    constexpr int Columns = 8;
    items.Add<GridLayout>(Vec2{EqualColumnWidth, 38}, Vec2{4, 0}, Margins(), Columns);
    for (auto& icon : slot.m_Equipment) {
        auto& item = AddBox(items, "Item", AutoSize, DarkColor.WithAlpha(0.6f), IconCornerRadius);
        icon = AddIcon(item, "Image", {}, Margins(4));
    }
}

/// Adds the hidden panel that lists the upgrades of a weapon. After a click on a weapon in the player's card, it covers the card.
void AddUpgradeDetails(SceneObject& parent, PlayerSlot& slot)
{
    auto& detail = AddPanel(parent, "WeaponUpgradeDetail", {Anchor::AlongBottom, {}, {Stretched, ContentHeight}});
    detail.Get<Image>()->SetTint(PanelColor);
    slot.m_WeaponUpgradeDetail = detail;
    slot.m_DetailImage = AddIcon(detail, "WeaponImage", {}, FullWidth(70));
    slot.m_DetailName = AddText(detail, "WeaponName", "", BodySize);
    slot.m_DetailText = AddText(detail, "UpgradeDetail", "", SmallSize, MutedColor);
    slot.m_DetailCloseButton = AddButton(detail, "CloseButton", &Texts.common.close, Look::Quiet, FullWidth(48));
    detail.SetActive(false);
}

/// Adds two signs at the upper edge of the player's card, of which at most one is shown: the player is ready, or is choosing equipment.
/// Also adds the button that opens the color picker.
void AddStatusSigns(SceneObject& parent, PlayerSlot& slot)
{
    auto& ready = AddBox(parent, "Ready", {Anchor::Bottom, {0, CardHeight - 6}, {140, 38}}, GoodColor, SignCornerRadius);
    slot.m_Ready = ready;
    const auto text = AddText(ready, "Text", &Texts.ServerLobbyView.Ready, BodySize, DarkColor, Margins(8, 0), TextAlign::Center);
    text->m_Style.IsBold = true;
    text->m_MinSize = 14;
    auto& changing = AddBox(parent, "ChangingEquipment", {Anchor::Bottom, {0, CardHeight - 6}, {80, 38}}, DarkColor, SignCornerRadius);
    slot.m_ChangingEquipment = changing;
    AddIcon(changing, "Icon", Drawing("controls/swap"), Vec2{26, 26}, LightColor);
    slot.m_OpenColorPickerButton =
        AddButton(parent, "OpenColorPickerButton", "", Look::Quiet, {Anchor::BottomLeft, {4, CardHeight + 12}, {52, 52}});
    AddIcon(slot.m_OpenColorPickerButton->Object(), "Icon", Drawing("controls/colour"), Vec2{30, 30}, LightColor);
}

/// Adds what a slot shows while no player has it.
SceneObject& AddEmptySlot(SceneObject& slot)
{
    auto& empty = AddArea(slot, "EmptyContainer", Fill);
    const AreaPlacement nameBar = FullWidth(NameBarHeight);
    AddText(empty, "PlayerName", &Texts.ServerLobbyView.Empty, BodySize, LightColor.WithAlpha(0.7f), nameBar, TextAlign::Center);
    AddIcon(empty, "Nobody", Drawing("controls/nobody"), {Anchor::Bottom, {0, CardHeight + 36}, {168, 420}}, LightColor.WithAlpha(0.25f));
    const auto emptyCard =
        AddBox(empty, "Card", {Anchor::AlongBottom, {}, {Stretched, CardHeight}}, PanelColor.WithAlpha(0.45f)).Get<Image>();
    emptyCard->m_BorderTint = BorderColor;
    emptyCard->m_BorderWidth = 2;
    return empty;
}

Ref<PlayerSlot> AddPlayerSlot(SceneObject& slots, int number, const Ref<PreviewCharacter>& soldier)
{
    auto& object = AddArea(slots, "Slot" + std::to_string(number), Fill);
    const auto slot = object.Add<PlayerSlot>();
    slot->m_PreviewCharacter = soldier;
    slot->m_Background = AddBox(object, "Background", FullWidth(NameBarHeight), MutedColor, NameBarCornerRadius).Get<Image>();
    slot->m_EmptyContainer = AddEmptySlot(object);
    auto& container = AddArea(object, "Container", Fill);    // what the slot shows while a player has it
    slot->m_Container = container;
    AddNameBar(container, *slot);
    AddEquipmentCard(container, *slot);
    AddStatusSigns(container, *slot);
    AddUpgradeDetails(container, *slot);
    container.SetActive(false);
    return slot;
}

/// Returns the placement of the row at the top, to the left of the column with the chat.
AreaPlacement HeaderPlacement()
{
    AreaPlacement placement(Anchor::AlongTop, {0, TopMargin}, {Stretched, HeaderHeight});
    placement.LowOffset.x = PageMargin;        // from the left side of the screen
    placement.HighOffset.x = -SpaceForChat;    // from its right side; negative: to the left
    return placement;
}

/// Adds the row at the top: the button for leaving, and the facts about the room.
void AddHeader(SceneObject& parent, ServerLobbyView& view)
{
    auto& header = parent.AddChild("Head");
    header.Add<Area>(HeaderPlacement());
    header.Add<ListLayout>(ListLayout::Direction::Across, Gap);
    view.m_ExitButton = AddButton(header, "LeaveButton", &Texts.ServerLobbyView.Leave, Look::Plain, Vec2{150, HeaderHeight});
    const auto title = AddOutlinedText(header, "Title", TitleSize, LightColor, Vec2{190, HeaderHeight}, TextAlign::Left);
    title->SetText(&Texts.ServerLobbyView.MultiplayerLobby);
    title->m_MinSize = SmallSize;
    auto& info = AddBox(header, "Info", Fill, PanelColor.WithAlpha(0.92f));
    view.m_GameModeImage = AddIcon(info, "GameModeImage", {}, {Anchor::AlongLeft, {4, 4}, {116, Stretched}});
    constexpr float textLeft = 136;    // to the right of the image
    const Margins upperLine(textLeft, 6, 12, 34), lowerLine(textLeft, 38, 12, 6);
    view.m_ServerNameText = AddText(info, "ServerName", "", 24, LightColor, upperLine);
    view.m_ServerNameText->m_MinSize = 14;
    auto& facts = AddArea(info, "Facts", lowerLine);
    facts.Add<ListLayout>(ListLayout::Direction::Across, 8.0f);
    const auto addFact = [&] {
        const auto text = AddText(facts, "Fact", "", SmallSize, MutedColor, Fill);
        text->m_MinSize = 13;
        return text;
    };
    view.m_GameModeText = addFact();
    view.m_DifficultyText = addFact();
    view.m_MaxPlayersText = addFact();
    view.m_PrivateText = addFact();
}

/// Adds the column at the right: the room's settings, the chat, and the buttons for equipment and for starting the match.
void AddSideColumn(SceneObject& parent, ServerLobbyView& view)
{
    auto& side = parent.AddChild("Side");
    side.Add<Area>(SideColumn(Anchor::AlongRight, PageMargin, ChatWidth, TopMargin, BottomMargin));
    side.Add<ListLayout>(ListLayout::Direction::Down, Gap);
    view.m_ServerOptionsButton =
        AddButton(side, "ServerOptionsButton", &Texts.ServerLobbyView.ServerSettings, Look::Plain, FullWidth(HeaderHeight));

    auto& chatBox = AddBox(side, "Chat", Fill, PanelColor.WithAlpha(0.92f));
    const auto chat = chatBox.Add<DisplayChat>();
    view.m_Chat = chat;
    auto& messages = AddList(chatBox, "Messages", Margins(16, 16, 8, 84));
    chat->m_ChatMessageContainer = messages;
    chat->m_ChatScrollRect = ScrollViewOf(messages);
    auto& inputRow = AddArea(chatBox, "Writing", {Anchor::AlongBottom, {12, 12}, {Stretched, 56}});
    inputRow.Add<ListLayout>(ListLayout::Direction::Across, 8.0f);
    chat->m_ChatMessageInputField = AddField(inputRow, "ChatMessageInputField", &Texts.Multiplayer.Chat.ChatMessage);
    chat->m_ChatMessageInputField->m_MaxLength = MaxMessageLength;
    chat->m_SendChatMessageButton = AddButton(inputRow, "SendChatMessageButton", &Texts.Multiplayer.Chat.Send, Look::Quiet, Vec2{124, 56});

    view.m_EquipmentButton = AddButton(side, "EquipmentButton", &Texts.mainView.equipment);
    view.m_PlayButton = AddButton(side, "LobbyPlayButton", "", Look::Primary, FullWidth(112));
    view.m_PlayButton->Caption()->m_Style.Size = 44;
}

/// Adds the popup in which the host changes the room's settings, and kicks, bans and unbans players.
Ref<RoomControlPanel> AddRoomControlPanel(SceneObject& parent)
{
    const auto control = parent.Add<RoomControlPanel>();
    auto& content = AddPopup(parent, "ServerControlPanel", {860, ContentHeight});
    control->m_Panel = PopupOf(content);
    auto& settings = AddColumn(content, "ServerSettings", FullWidth());
    AddText(settings, "Title", &Texts.ServerLobbyView.ServerSettings, TitleSize);
    control->m_MatchChoice = AddMatchChoice(settings);
    control->m_ApplyButton = AddButton(settings, "ApplyServerSettingsButton", &Texts.common.Apply, Look::Primary);
    auto& users = AddColumn(content, "Users", FullWidth());
    control->m_UsersPage = AddUsersPage(users);
    auto& banned = AddColumn(content, "BannedUsers", FullWidth());
    AddText(banned, "Title", &Texts.ServerLobbyView.BannedUsers, TitleSize);
    constexpr float listHeight = 240;
    control->m_BannedUsers = AddPickList(banned, "BannedUsersList", listHeight);
    control->m_UnbanButton = AddButton(banned, "UnbanButton", &Texts.ServerLobbyView.Unban);

    control->m_Pages = {settings, users, banned};    // the arrow buttons go through them in this order
    auto& footer = AddRow(content, "Foot");
    const auto addArrow = [&](const char* name, const char* icon) {
        const auto arrow = AddButton(footer, name, "", Look::Plain, Vec2{ControlHeight, ControlHeight});
        AddIcon(arrow->Object(), "Icon", Drawing(icon), Vec2{24, 24}, LightColor);
        return arrow;
    };
    control->m_PreviousButton = addArrow("PreviousPageButton", "controls/left");
    control->m_CloseButton = AddButton(footer, "CloseServerControlButton", &Texts.common.close);
    control->m_NextButton = addArrow("NextPageButton", "controls/right");
    return control;
}

void AddTotals(SceneObject& column, UserProfilePanel& profile)
{
    profile.m_PlayerTypeText = AddText(column, "PlayerType", "", SmallSize);
    profile.m_UserIDAndNicknameText = AddText(column, "User", "", SmallSize, LightColor);
    profile.m_TotalGamePlayAndTimeText = AddText(column, "Matches", "", SmallSize, LightColor);
    profile.m_TotalKillsText = AddText(column, "Kills", "", SmallSize, LightColor);
    profile.m_CharacterUpgradesText = AddText(column, "Upgrades", "", SmallSize, LightColor);
    profile.m_OwnedText = AddText(column, "Owned", "", SmallSize, LightColor);
}

/// Adds the player's highest health and highest damage.
void AddRecords(SceneObject& column, UserProfilePanel& profile)
{
    profile.m_BestVitalText = AddText(column, "BestVital", "", BodySize);
    profile.m_BestVitalPerkImage = AddIcon(column, "BestVitalPerk", {}, Vec2{50, 50});
    profile.m_BestVitalDetailText = AddText(column, "BestVitalDetail", "", SmallSize, MutedColor);
    profile.m_BestDamageText = AddText(column, "BestDamage", "", BodySize);
    profile.m_BestDamageImage = AddIcon(column, "BestDamageWeapon", {}, Vec2{150, 50});
    profile.m_BestDamageWeaponNameText = AddText(column, "BestDamageName", "", SmallSize, LightColor);
    profile.m_BestDamageWeaponDetailText = AddText(column, "BestDamageDetail", "", SmallSize, MutedColor);
}

/// Adds the popup with the totals, records and skills of a player in the lobby.
Ref<UserProfilePanel> AddProfilePanel(SceneObject& parent)
{
    const auto profile = parent.Add<UserProfilePanel>();
    auto& content = AddPopup(parent, "UserProfilePanel", {1360, ContentHeight});
    profile->m_UserProfilePanel = PopupOf(content);
    auto& columns = AddRow(content, "Columns", 620);
    const auto addColumn = [&](const char* name) -> SceneObject& {
        auto& column = AddArea(columns, name, Fill);
        column.Add<ListLayout>(ListLayout::Direction::Down, 12.0f, Margins(), ListLayout::Align::Start);
        return column;
    };
    AddTotals(addColumn("Totals"), *profile);
    AddRecords(addColumn("Records"), *profile);
    profile->m_SkillsText = AddText(addColumn("Learned"), "Skills", "", SmallSize, LightColor);
    profile->m_ExitUserProfilePanelButton = AddButton(content, "CloseProfileButton", &Texts.common.close, Look::Quiet);
    return profile;
}
}

/// Adds the screen in which the players of a room wait for the match. `soldiers` contains a soldier for each slot. `menuSoldier` is the one
/// of the main menu, which is hidden in the lobby.
void AddLobby(SceneObject& parent, const std::vector<Ref<PreviewCharacter>>& soldiers, const Ref<PreviewCharacter>& menuSoldier)
{
    const auto view = AddView<ServerLobbyView>(parent, "ServerLobbyView");
    auto& controls = *view->m_ViewObject;
    controls.Add<LobbyStage>()->m_MenuSoldier = menuSoldier->Object();
    auto& slots = AddArea(controls, "Slots", Margins(PageMargin, TopMargin + HeaderHeight + 24, SpaceForChat, BottomMargin));
    slots.Add<ListLayout>(ListLayout::Direction::Across, Gap);
    for (size_t i = 0; i < view->m_PlayerSlots.size(); ++i)
        view->m_PlayerSlots[i] = AddPlayerSlot(slots, static_cast<int>(i), soldiers.at(i));
    AddHeader(controls, *view);
    AddSideColumn(controls, *view);
    // For a soldier at the left, the color picker opens at the right, and the other way round, so that it doesn't cover the soldier.
    constexpr float PickerWidth = 484, PickerBottom = BottomMargin + CardHeight + 80;
    view->m_BesideLeftSoldiers = {Anchor::BottomRight, {SpaceForChat, PickerBottom}, {PickerWidth, ContentHeight}};
    view->m_BesideRightSoldiers = {Anchor::BottomLeft, {PageMargin, PickerBottom}, {PickerWidth, ContentHeight}};
    view->m_ColorPicker = AddColorPicker(controls, view->m_BesideLeftSoldiers);
    view->m_UserProfilePanel = AddProfilePanel(controls);
    view->m_ControlPanel = AddRoomControlPanel(controls);
}
}
