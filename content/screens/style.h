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
/// The look of the game's screens: colors, sizes and ready-made controls. Each `Add...` function adds a child object with a control to
/// `parent`. It returns the control's main component. Functions for containers, such as `AddPanel`, return the object instead, so that the
/// caller can add children.
///
///     auto& panel = Style::AddPanel(screen, "Options", {Anchor::Middle, {0, 0}, {640, Style::ContentHeight}});
///     Style::AddText(panel, "Title", "Options", Style::TitleSize);
///     view.m_BackButton = Style::AddButton(panel, "BackButton", "Back", Style::Look::Primary);
namespace Style {
inline constexpr Color DarkColor = Color::Hex(0x11161d);       // background of screens, and text on light controls
inline constexpr Color PanelColor = Color::Hex(0x18212b);      // background of panels and buttons
inline constexpr Color PictureColor = Color::Hex(0x26333f);    // background of pictures, for example of weapons
inline constexpr Color LightColor = Color::Hex(0xeef3f7);      // text
inline constexpr Color MutedColor = Color::Hex(0x9fb0be);      // less important text
inline constexpr Color AccentColor = Color::Hex(0xffb02e);     // the button that the player will probably press next, and chosen controls
inline constexpr Color GoodColor = Color::Hex(0x43d17a);
inline constexpr Color BadColor = Color::Hex(0xff5a4d);
inline constexpr Color CashColor = Color::Hex(0x7fd7a3);
inline constexpr Color GoldColor = Color::Hex(0xffcf4a);
inline constexpr Color EXPColor = Color::Hex(0x69b7ff);
inline constexpr Color TierColor = Color::Hex(0x56ffcf);
inline constexpr Color BorderColor{1, 1, 1, 0.16f};    // the thin line around panels and buttons
inline constexpr Color Transparent{0, 0, 0, 0};

// Sizes are in units of the interface: the window is 1080 units high.
inline constexpr float TitleSize = 40, LabelSize = 27, BodySize = 21, SmallSize = 18;    // of texts
inline constexpr float MinTextSize = 17;                                                 // of texts that shrink if they are too long
inline constexpr float ControlHeight = 64;
inline constexpr float Gap = 16;    // between two controls
inline constexpr float CornerRadius = 14;

inline constexpr float ContentHeight = 0;       // as the height of a panel, column or popup: it is as high as its content
inline constexpr float ContentWidth = 0;        // as the width of an area with `Fit::Width` or `Fit::Both`: it is as wide as its content
inline constexpr float EqualColumnWidth = 0;    // as the width of the cells of a grid: the columns divide the width of the grid
inline constexpr float WrapLongText = 0;        // as `m_MinSize` of a label: a long text gets several lines instead of smaller letters
/// As the width of an area that is anchored `AlongTop` or `AlongBottom`, or the height of one that is anchored `AlongLeft` or `AlongRight`:
/// the area is as long as that side of its parent, minus the distance from both ends.
inline constexpr float Stretched = 0;

/// Fills the parent. In a row or a column, the control shares the remaining space with others that have this placement.
inline const AreaPlacement Fill = Margins();
/// For controls that get their size from a grid, or from their content (`Fit::Both`).
inline const AreaPlacement AutoSize = Vec2{};
/// As wide as the parent; in a row, the control shares the remaining width with others. Without a height, the control has to take its
/// height from its content (`Fit::Height`).
inline AreaPlacement FullWidth(float height = 0) { return {Anchor::AlongTop, {}, {Stretched, height}}; }

/// How much a button stands out.
enum class Look : uint8_t {
    Primary,    // the next thing to press; the Return key presses it, too. A screen should have only one
    Plain,
    Quiet    // small text, for buttons that are rarely needed
};

// Areas that contain other controls.

SceneObject& AddArea(SceneObject& parent, std::string name, AreaPlacement placement);
/// Adds a dark panel with a column of controls. Its height may be `ContentHeight`.
SceneObject& AddPanel(SceneObject& parent, std::string name, AreaPlacement placement);
/// Adds a dark panel with a row of controls. It is as wide and as high as they are together.
SceneObject& AddRowPanel(SceneObject& parent, std::string name, Anchor side, Vec2 distanceFromSide);
/// Darkens the screen at `side`, which is `Anchor::AlongLeft` or `Anchor::AlongRight`. The shade is dark up to `width`, then fades out.
/// Touches don't go through it.
void DarkenSide(SceneObject& parent, Anchor side, float width);
/// Adds a half-transparent panel for the display (HUD) of a battle, so that texts can be read in front of any background. Touches go
/// through the panel.
SceneObject& AddBattlePanel(SceneObject& parent, std::string name, AreaPlacement placement, Color tint = PanelColor.WithAlpha(0.85f));
/// Adds a column that is as high as its controls.
SceneObject& AddColumn(SceneObject& parent, std::string name, AreaPlacement placement, float gap = Gap);
SceneObject& AddRow(SceneObject& parent, std::string name, float height = ControlHeight);
/// Adds a row with a label. The caller adds the controls, which stand at the right.
SceneObject& AddLabeledRow(SceneObject& parent, std::string name, ControlText label);
/// Adds a grid that is as high as its rows. All cells have the size `cell`; its width may be `EqualColumnWidth`.
SceneObject& AddGrid(SceneObject& parent, std::string name, Vec2 cell, Vec2 gaps, int columns, Margins margins = {});
/// Adds a column that can be scrolled. Returns the object to which the caller adds the rows.
SceneObject& AddList(SceneObject& parent, std::string name, AreaPlacement placement);
/// Returns the `ScrollView` of a list. `rows` is the object that `AddList` has returned.
Ref<ScrollView> ScrollViewOf(const SceneObject& rows);
/// Returns the object that `AddList` has returned for this list.
SceneObject& RowsOf(const ScrollView& list);
/// Adds the background of a row in a list. Touches go through it, so that the player can scroll the list there.
Ref<Image> AddRowBackground(SceneObject& row);

/// Returns the placement of a column at the left or right side (`Anchor::AlongLeft` or `AlongRight`) of the screen. It reaches from the
/// lower to the upper edge, except for the margins.
AreaPlacement SideColumn(Anchor side, float sideMargin, float width, float topMargin, float bottomMargin);

// Texts and images.

/// Adds a text that is as wide as the column in which it stands, and as high as its lines.
Ref<Label> AddText(SceneObject& parent, std::string name, ControlText text, float size = BodySize, Color tint = LightColor,
                   TextAlign align = TextAlign::Left);
Ref<Label> AddText(SceneObject& parent, std::string name, ControlText text, float size, Color tint, AreaPlacement placement,
                   TextAlign align = TextAlign::Left);
/// Adds an empty text with an outline, so that it can be read in front of any background.
Ref<Label> AddOutlinedText(SceneObject& parent, const char* name, float size, Color tint, AreaPlacement placement,
                           TextAlign align = TextAlign::Center);
/// Adds an empty text with an outline to a column. The text takes no space in the column while it is empty.
Ref<Label> AddCollapsingText(SceneObject& column, const char* name, float size, Color tint, TextAlign align = TextAlign::Center);
Ref<Image> AddImage(SceneObject& parent, std::string name, Drawing picture, AreaPlacement placement, Color tint = {});
/// Adds an image through which touches go, so that they reach the control or the list behind it.
Ref<Image> AddIcon(SceneObject& parent, std::string name, Drawing picture, AreaPlacement placement, Color tint = {});

// Controls that the player uses.

Ref<Button> AddButton(SceneObject& parent, std::string name, ControlText caption, Look look = Look::Plain,
                      AreaPlacement placement = FullWidth(ControlHeight));
/// Adds a button that shows a price. `priceColor` is `CashColor` or `GoldColor`.
Ref<Button> AddPriceButton(SceneObject& parent, std::string name, Color priceColor, AreaPlacement placement = FullWidth(ControlHeight));
/// Sets whether a button looks like the current one of several, for example of several tabs.
void SetHighlighted(Button& button, bool isHighlighted);
/// Highlights a button and lets the Return key press it, or undoes both.
void SetDefaultButton(Button& button, bool isDefault);
Ref<Slider> AddSlider(SceneObject& parent, std::string name, AreaPlacement placement = FullWidth(ControlHeight));
/// Adds a slider that the player can't move, for example a health bar.
Ref<Slider> AddBar(SceneObject& parent, std::string name, Color tint, AreaPlacement placement);
Ref<Toggle> AddToggle(SceneObject& parent, std::string name);
Ref<InputField> AddField(SceneObject& parent, std::string name, ControlText placeholder,
                         AreaPlacement placement = FullWidth(ControlHeight));
Ref<DropDown> AddDropDown(SceneObject& parent, std::string name, std::vector<DropDown::Option> options,
                          AreaPlacement placement = FullWidth(ControlHeight));
/// A text between two arrow buttons.
struct Stepper {
    Ref<Button> Previous, Next;
    Ref<Label> Value;
};
Stepper AddStepper(SceneObject& parent, std::string name, AreaPlacement placement = FullWidth(ControlHeight));
/// Adds a label and, beside it, a stepper that chooses one of the values in `data`. If the label's object is inactive, the stepper
/// takes the whole width.
Ref<CustomUI::HorizontalSelector> AddSelector(SceneObject& parent, std::string name, ControlText label,
                                              std::vector<CustomUI::HorizontalSelectorData> data = {},
                                              AreaPlacement placement = FullWidth(ControlHeight));

/// Adds a hidden sheet with a spinner. While it is shown, it covers `parent` and keeps touches from it.
SceneObject& AddLoadingOverlay(SceneObject& parent, std::string name);

// Controls of a battle.

/// Adds a round, half-transparent control with an icon. The caller adds the `Button`.
SceneObject& AddPad(SceneObject& parent, std::string name, Drawing icon, AreaPlacement placement, Color ring = LightColor.WithAlpha(0.55f));
/// Adds a small sign with the name of a key to the control that the key presses. It is only a sign: the caller lets the key press the
/// control (`KeyMap`). With a negative `distanceFromSide`, it sticks out beyond the control's edge at `side`.
SceneObject& AddKeyCap(SceneObject& control, Key key, Anchor side = Anchor::Bottom, Vec2 distanceFromSide = {0, -4});
Ref<Joystick> AddJoystick(SceneObject& parent, std::string name, AreaPlacement placement);
}
}
