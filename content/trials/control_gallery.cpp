#include "content/trials/control_gallery.h"
#include "content/screens/style.h"
#include "engine/interface/key_map.h"
#include "engine/interface/list_layout.h"

namespace Korvane {
using namespace Style;

namespace {
constexpr float BarHeight = 84;

/// Adds a bar with a title at the left, and with money and buttons at the right.
void AddTopBar(SceneObject& parent)
{
    auto& bar = AddArea(parent, "TopBar", FullWidth(BarHeight));
    bar.Add<Image>(DarkColor.WithAlpha(0.9f));
    AddText(bar, "Title", "Controls", TitleSize, LightColor, {Anchor::Left, {48, 0}, {500, 60}});
    auto& right = AddArea(bar, "Right", {Anchor::Right, {24, 0}, {640, 56}});
    right.Add<ListLayout>(ListLayout::Direction::Across, Gap, Margins(), ListLayout::Align::Middle);
    AddText(right, "Money", "<color=#7fd7a3>●</color> 128,450   <color=#ffcf4a>●</color> 312", LabelSize);
    AddButton(right, "ShopButton", "Shop", Look::Plain, Vec2{130, 52});
    AddButton(right, "OptionsButton", "Options", Look::Plain, Vec2{144, 52});
}

/// Adds buttons that differ in look and size. One of them is disabled.
void AddButtons(SceneObject& parent)
{
    auto& column = parent.AddChild("Buttons");
    column.Add<Area>(Anchor::TopLeft, Vec2{64, BarHeight + 66}, Vec2{500, 0})->SetFit(Fit::Height);
    column.Add<ListLayout>(ListLayout::Direction::Down, Gap);
    AddButton(column, "PlayButton", "Play", Look::Primary, FullWidth(112))->Caption()->m_Style.Size = TitleSize;
    AddButton(column, "MultiplayerButton", "Multiplayer", Look::Plain, FullWidth(80));
    auto& row = AddRow(column, "Two");
    AddButton(row, "SkillsButton", "Skills");
    AddButton(row, "LockedButton", "Locked")->SetInteractable(false);
    auto& small = AddRow(column, "Quiet", 56);
    for (const auto* caption : {"Share", "Wiederherstellung"})    // the second caption is so long that it has to shrink
        AddButton(small, caption, caption, Look::Quiet);
}

/// Adds a panel with one control of each kind that holds a value, such as a slider or a text field.
void AddForm(SceneObject& parent)
{
    auto& panel = AddPanel(parent, "Form", {Anchor::Top, {0, BarHeight + 66}, {640, ContentHeight}});
    AddText(panel, "Title", "Options", LabelSize);
    const auto addRow = [&](std::string label) -> SceneObject& {
        auto& row = AddRow(panel, label + "Row");
        AddText(row, "Label", std::move(label), BodySize, MutedColor);
        return row;
    };
    AddSlider(addRow("Music"), "MusicSlider", Vec2{340, ControlHeight})->SetSilently(0.6f);    // sets the value without raising an event
    AddToggle(addRow("Shake the camera"), "ShakeToggle")->SetSilently(true);
    AddDropDown(addRow("Highest ping"), "PingDropDown", {{"50 ms"}, {"100 ms"}, {"150 ms"}, {"200 ms"}}, Vec2{340, ControlHeight});
    AddSelector(panel, "BloodSelector", "Blood", {{"off", "Off"}, {"light", "Light"}, {"full", "Full"}});
    AddField(addRow("Name"), "NameField", "How friends find you", Vec2{340, ControlHeight});
    AddText(panel, "Note",
            "A text wraps where its area ends, with <color=#ffb02e>colours</color>, <i>slanted words</i> and "
            "<size=28>sizes</size>. A name like <b0b> stays as it is.",
            BodySize, MutedColor);
    AddBar(panel, "HealthBar", GoodColor, FullWidth(16))->SetSilently(0.7f);
}

/// Adds a long list, which can be scrolled.
void AddRows(SceneObject& parent)
{
    auto& panel = AddPanel(parent, "Weapons", {Anchor::TopRight, {32, BarHeight + 32}, {440, 640}});
    auto& rows = AddList(panel, "List", Fill);
    constexpr int RowCount = 400, HighlightedRow = 2;
    for (int i = 1; i <= RowCount; ++i) {
        const auto button = AddButton(rows, "Row" + std::to_string(i), "");
        SetHighlighted(*button, i == HighlightedRow);
        auto& row = button->Object();
        AddText(row, "Name", "Weapon " + std::to_string(i), BodySize, LightColor, Margins(20, 4))->m_Style.IsBold = true;
        AddText(row, "Tier", "T" + std::to_string(i % 3 + 1), SmallSize, TierColor, Margins(20, 4), TextAlign::Right);
    }
}

/// Adds round buttons and a joystick, as in a battle on a touch screen. Keys work them, too.
void AddBattleControls(SceneObject& parent)
{
    auto& left = AddPad(parent, "MoveLeftButton", Drawing("controls/left"), {Anchor::BottomLeft, {48, 56}, {124, 124}});
    auto& right = AddPad(parent, "MoveRightButton", Drawing("controls/right"), {Anchor::BottomLeft, {200, 56}, {124, 124}});
    auto& sprint = AddPad(parent, "SprintButton", Drawing("controls/sprint"), {Anchor::BottomLeft, {140, 204}, {88, 88}});
    const auto stick = AddJoystick(parent, "AimStick", {Anchor::BottomRight, {48, 56}, {200, 200}});
    const auto keys = parent.Add<KeyMap>();
    const auto addKey = [&](SceneObject& pad, Key key) {
        pad.Add<Button>();
        AddKeyCap(pad, key);
        keys->MapHold(key, pad);
    };
    addKey(left, Key::A);
    addKey(right, Key::D);
    addKey(sprint, Key::LeftShift);
    keys->MapPush(Key::J, stick, {-1, 0});
    keys->MapPush(Key::L, stick, {1, 0});
}
}

void AddControlGallery(SceneObject& parent)
{
    AddTopBar(parent);
    AddButtons(parent);
    AddForm(parent);
    AddRows(parent);
    AddBattleControls(parent);
}
}
