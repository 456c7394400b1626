#pragma once

#include "engine/interface/area.h"
#include "engine/interface/button.h"
#include "engine/interface/drop_down.h"
#include "engine/interface/image.h"
#include "engine/interface/input_field.h"
#include "engine/interface/joystick.h"
#include "engine/interface/label.h"
#include "engine/interface/scroll_view.h"
#include "engine/interface/slider.h"
#include "engine/interface/toggle.h"
#include "game/menus/horizontal_selector.h"

namespace Korvane {
/// How the game's screens look: its colours, its sizes, and its controls ready to use. Each `Add...` puts a control on
/// another one and returns what a screen works with.
///
///     auto& panel = Style::AddPanel(screen, "Options", {Hang::Middle, {0, 0}, {640, 0}});
///     Style::AddText(panel, "Title", "Options", Style::TitleSize);
///     view.m_BackButton = Style::AddButton(panel, "BackButton", "Back", Look::Primary);
namespace Style {
inline constexpr Color Ink = Color::Hex(0x11161d);
inline constexpr Color Panel = Color::Hex(0x18212b);
inline constexpr Color Display = Color::Hex(0x26333f);    // behind weapons and figures
inline constexpr Color Light = Color::Hex(0xeef3f7);
inline constexpr Color Muted = Color::Hex(0x9fb0be);
inline constexpr Color Accent = Color::Hex(0xffb02e);    // the next thing to press
inline constexpr Color Good = Color::Hex(0x43d17a);
inline constexpr Color Bad = Color::Hex(0xff5a4d);
inline constexpr Color Cash = Color::Hex(0x7fd7a3);
inline constexpr Color Gold = Color::Hex(0xffcf4a);
inline constexpr Color Armour = Color::Hex(0x69b7ff);
inline constexpr Color Tier = Color::Hex(0x56ffcf);
inline constexpr Color Edge{1, 1, 1, 0.16f};    // the thin line around panels and buttons

// Everything stands on a grid of 8 units.
inline constexpr float TitleSize = 40, LabelSize = 27, BodySize = 21, SmallSize = 18;
inline constexpr float ControlHeight = 64;
inline constexpr float Gap = 16;
inline constexpr float Corner = 14;

/// One accent a screen: the thing to press next.
enum class Look : uint8_t { Primary, Plain, Quiet };

/// Room for controls.
SceneObject& AddArea(SceneObject& on, std::string name, Spot spot);
/// A column of controls on a dark ground. As high as they are, if the spot has no height.
SceneObject& AddPanel(SceneObject& on, std::string name, Spot spot);
/// Darkens one side of the screen, up to `width`, and fades out beyond it.
void AddShade(SceneObject& on, Hang side, float width);
/// In a battle: it lets letters be read before any sky, and touches through.
SceneObject& AddGround(SceneObject& on, std::string name, Spot spot, Color tint = Panel.WithAlpha(0.85f));
/// Controls one below the other, as high as they are.
SceneObject& AddColumn(SceneObject& on, std::string name, Spot spot, float gap = Gap);
/// Controls side by side; those without a width of their own share the room.
SceneObject& AddRow(SceneObject& on, std::string name, float height = ControlHeight);
/// Controls in cells of one size, so many side by side, and as high as they are. A cell without a width takes its share.
SceneObject& AddGrid(SceneObject& on, std::string name, Vec2 cell, Vec2 gaps, int columns, Margins margins = {});
/// A column that scrolls; returns what the rows are put on.
SceneObject& AddList(SceneObject& on, std::string name, Spot spot);
/// Of a row in a list, which scrolls under a finger on it.
Ref<Image> AddRowGround(SceneObject& row);

/// A text in a list takes its own height. `spot` places it by hand.
Ref<Label> AddText(SceneObject& on, std::string name, Wording words, float size = BodySize, Color tint = Light,
                   TextAlign align = TextAlign::Left);
Ref<Label> AddText(SceneObject& on, std::string name, Wording words, float size, Color tint, Spot spot, TextAlign align = TextAlign::Left);
/// Letters that can be read before any sky.
Ref<Label> AddOutlined(SceneObject& on, const char* name, float size, Color tint, Spot spot, TextAlign align = TextAlign::Center);
/// The same in a column: as many lines as the words need, and no room without words.
Ref<Label> AddLine(SceneObject& column, const char* name, float size, Color tint, TextAlign align = TextAlign::Center);
Ref<Image> AddImage(SceneObject& on, std::string name, Drawing picture, Spot spot, Color tint = {});

inline const Spot Wide{Hang::AlongTop, {}, {0, ControlHeight}};    // a whole line of a column, or a share of a row
Ref<Button> AddButton(SceneObject& on, std::string name, Wording caption, Look look = Look::Plain, Spot spot = Wide);
/// Buys something; `currency` is `Cash` or `Gold`.
Ref<Button> AddPriceButton(SceneObject& on, std::string name, Color currency, Spot spot = Wide);
/// Marks what is chosen among several.
void Select(Button& button, bool selected);
/// Of several, the one that Return takes looks selected.
void Propose(Button& button, bool proposed);
Ref<Slider> AddSlider(SceneObject& on, std::string name, Spot spot = Wide);
/// A slider that only shows.
Ref<Slider> AddBar(SceneObject& on, std::string name, Color tint, Spot spot);
/// A dark sheet over everything on this control, while the player has to wait. Hidden at first.
SceneObject& AddWaitSheet(SceneObject& on, std::string name);
Ref<Toggle> AddToggle(SceneObject& on, std::string name);
Ref<InputField> AddField(SceneObject& on, std::string name, Wording placeholder, Spot spot = Wide);
Ref<DropDown> AddDropDown(SceneObject& on, std::string name, std::vector<DropDown::Option> options, Spot spot = Wide);
/// A text between two arrows.
struct Stepper {
    Ref<Button> Previous, Next;
    Ref<Label> Value;
};
Stepper AddStepper(SceneObject& on, std::string name, Spot spot = Wide);
/// Beside its label. Without one (`m_LabelText->Object().SetActive(false)`), the values take the whole width.
Ref<CustomUI::HorizontalSelector> AddSelector(SceneObject& on, std::string name, Wording label,
                                              std::vector<CustomUI::HorizontalSelectorData> data = {}, Spot spot = Wide);

// The round controls of a battle, half transparent, with their key below.
SceneObject& AddPad(SceneObject& on, std::string name, Drawing icon, Spot spot, Key key, Color ring = Light.WithAlpha(0.55f));
/// The key that uses a control, on its edge.
SceneObject& AddKeyCap(SceneObject& on, Key key, Hang side = Hang::Bottom, Vec2 inwards = {0, -4});
Ref<Joystick> AddJoystick(SceneObject& on, std::string name, Spot spot);
}
}
