#include "content/screens/style.h"

#include "engine/core/time.h"
#include "engine/drawing/canvas.h"
#include "engine/interface/grid_layout.h"
#include "engine/interface/key_navigation.h"
#include "engine/interface/list_layout.h"

namespace Korvane {
namespace {
constexpr float BorderWidth = 2;
constexpr float PanelMargin = 24;    // between the border of a panel and its controls
constexpr float PadAlpha = 0.55f;

Ref<Image> AddBackground(SceneObject& control, Color tint, Color border, float cornerRadius = Style::CornerRadius)
{
    const auto background = control.Add<Image>(tint, cornerRadius);
    background->m_BorderTint = border;
    background->m_BorderWidth = BorderWidth;
    return background;
}

/// A dark area at the left or right side of the screen. Its last `FadeWidth` units fade out towards the middle.
class Shade : public Component, public ControlVisual {
public:
    static constexpr float FadeWidth = 130;
    explicit Shade(bool isAtLeft) : m_IsAtLeft(isAtLeft) {}

private:
    bool StopsTouches() const override { return true; }
    void Draw(Canvas& canvas, Rect area, Color tint) const override
    {
        const Color dark = Style::DarkColor.WithAlpha(0.92f) * tint;
        const Color transparent = dark.WithAlpha(0);
        const Color left = m_IsAtLeft ? dark : transparent;
        const Color right = m_IsAtLeft ? transparent : dark;
        const float fadeStart = m_IsAtLeft ? area.Max.x - FadeWidth : area.Min.x + FadeWidth;
        const float columns[] = {area.Min.x, fadeStart, area.Max.x};
        const float rows[] = {area.Min.y, area.Max.y};
        // The colors at the crossings of the lines: three at the lower edge, three at the upper one.
        canvas.Grid(columns, rows, std::array{left, dark, right, left, dark, right});
    }

    bool m_IsAtLeft;
};

/// A label that takes no space while its text is empty.
class CollapsingLabel : public Label {
public:
    using Label::Label;
    Vec2 WantedSize(float width) const override { return Text().empty() ? Vec2{} : Label::WantedSize(width); }
};

/// A circle of dots that turns while the player has to wait.
class Spinner : public Component, public ControlVisual {
    void Draw(Canvas& canvas, Rect area, Color tint) const override
    {
        constexpr int Dots = 8;
        constexpr float TurnSeconds = 1, DotRadius = 6;
        const float circleRadius = area.Size().y / 2 - DotRadius;
        // The brightest dot moves clockwise. The dots behind it get more and more transparent.
        const auto brightest = static_cast<float>(std::fmod(Time::RealNow() / TurnSeconds, 1));    // as a share of the circle
        for (int i = 0; i < Dots; ++i) {
            const float share = static_cast<float>(i) / Dots;
            const float angle = -2 * Pi * share;
            const float fade = std::fmod(brightest - share + 1, 1.0f);
            const Vec2 position = area.Center() + Vec2{std::cos(angle), std::sin(angle)} * circleRadius;
            canvas.Disc(position, DotRadius, Style::AccentColor.WithAlpha(1 - fade) * tint);
        }
    }
};
}

namespace Style {
SceneObject& AddArea(SceneObject& parent, std::string name, AreaPlacement placement)
{
    auto& area = parent.AddChild(std::move(name));
    area.Add<Area>(placement);
    return area;
}

/// Adds a dark panel with a column of controls. If the height of the placement is `ContentHeight`, the panel is as high as these controls.
SceneObject& AddPanel(SceneObject& parent, std::string name, AreaPlacement placement)
{
    auto& panel = AddArea(parent, std::move(name), placement);
    const float height = placement.HighOffset.y - placement.LowOffset.y;
    if (height == ContentHeight)
        panel.Get<Area>()->SetFit(Fit::Height);
    constexpr float cornerRadius = 18;
    AddBackground(panel, PanelColor.WithAlpha(0.94f), BorderColor, cornerRadius);
    panel.Add<ListLayout>(ListLayout::Direction::Down, Gap, Margins(PanelMargin));
    return panel;
}

SceneObject& AddRowPanel(SceneObject& parent, std::string name, Anchor side, Vec2 distanceFromSide)
{
    auto& panel = AddPanel(parent, std::move(name), {side, distanceFromSide, {ContentWidth, ContentHeight}});
    panel.Get<Area>()->SetFit(Fit::Both);
    panel.Get<ListLayout>()->m_Direction = ListLayout::Direction::Across;
    return panel;
}

void DarkenSide(SceneObject& parent, Anchor side, float width)
{
    const bool isAtLeft = side.Low.x == 0;    // `Anchor::AlongLeft`
    AddArea(parent, "Shade", {side, {}, {width + Shade::FadeWidth, Stretched}}).Add<Shade>(isAtLeft);
}

SceneObject& AddBattlePanel(SceneObject& parent, std::string name, AreaPlacement placement, Color tint)
{
    auto& panel = AddArea(parent, std::move(name), placement);
    const auto background = AddBackground(panel, tint, BorderColor);    // at night, only the border shows where the panel ends
    background->m_StopsTouches = false;
    return panel;
}

SceneObject& AddColumn(SceneObject& parent, std::string name, AreaPlacement placement, float gap)
{
    auto& column = AddArea(parent, std::move(name), placement);
    column.Get<Area>()->SetFit(Fit::Height);
    column.Add<ListLayout>(ListLayout::Direction::Down, gap);
    return column;
}

SceneObject& AddRow(SceneObject& parent, std::string name, float height)
{
    auto& row = AddArea(parent, std::move(name), FullWidth(height));
    row.Add<ListLayout>(ListLayout::Direction::Across, Gap);
    return row;
}

SceneObject& AddLabeledRow(SceneObject& parent, std::string name, ControlText label)
{
    auto& row = AddRow(parent, std::move(name));
    AddText(row, "Label", std::move(label), BodySize, MutedColor, Fill);
    return row;
}

SceneObject& AddGrid(SceneObject& parent, std::string name, Vec2 cell, Vec2 gaps, int columns, Margins margins)
{
    auto& grid = AddArea(parent, std::move(name), FullWidth());
    grid.Get<Area>()->SetFit(Fit::Height);
    grid.Add<GridLayout>(cell, gaps, margins, columns);
    return grid;
}

AreaPlacement SideColumn(Anchor side, float sideMargin, float width, float topMargin, float bottomMargin)
{
    AreaPlacement placement(side, {sideMargin, 0}, {width, Stretched});
    placement.LowOffset.y = bottomMargin;
    placement.HighOffset.y = -topMargin;
    return placement;
}

Ref<Image> AddRowBackground(SceneObject& row)
{
    const auto background = AddBackground(row, PanelColor, BorderColor);
    background->m_StopsTouches = false;
    return background;
}

/// Adds a column that can be scrolled. Returns the object to which the caller adds the rows.
SceneObject& AddList(SceneObject& parent, std::string name, AreaPlacement placement)
{
    auto& list = AddArea(parent, std::move(name), placement);
    const auto view = list.Add<ScrollView>();
    view->m_BarWidth = 20;
    view->m_BarTint = MutedColor.WithAlpha(0.5f);
    auto& rows = AddArea(list, "Rows", FullWidth());
    rows.Get<Area>()->SetFit(Fit::Height);
    rows.Add<ListLayout>(ListLayout::Direction::Down, Gap / 2);
    return rows;
}

Ref<ScrollView> ScrollViewOf(const SceneObject& rows) { return rows.Parent()->Get<ScrollView>(); }

SceneObject& RowsOf(const ScrollView& list) { return list.Object().Child("Rows"); }

Ref<Label> AddText(SceneObject& parent, std::string name, ControlText text, float size, Color tint, TextAlign align)
{
    const auto label = AddText(parent, std::move(name), std::move(text), size, tint, FullWidth(), align);
    label->Get<Area>()->SetFit(Fit::Height);
    return label;
}

Ref<Label> AddText(SceneObject& parent, std::string name, ControlText text, float size, Color tint, AreaPlacement placement,
                   TextAlign align)
{
    const auto label = AddArea(parent, std::move(name), placement).Add<Label>(std::move(text), size, tint);
    label->m_Style.IsBold = size >= LabelSize;
    label->m_Style.Align = align;
    return label;
}

Ref<Label> AddOutlinedText(SceneObject& parent, const char* name, float size, Color tint, AreaPlacement placement, TextAlign align)
{
    const auto text = AddText(parent, name, "", size, tint, placement, align);
    text->m_Style.Outline = size / 10;
    return text;
}

/// Adds an outlined text that takes no space while it is empty.
Ref<Label> AddCollapsingText(SceneObject& column, const char* name, float size, Color tint, TextAlign align)
{
    auto& line = AddArea(column, name, FullWidth());
    line.Get<Area>()->SetFit(Fit::Height);
    const auto text = line.Add<CollapsingLabel>("", size, tint);
    text->m_Style.IsBold = true;
    text->m_Style.Outline = size / 10;
    text->m_Style.Align = align;
    return text;
}

Ref<Image> AddImage(SceneObject& parent, std::string name, Drawing picture, AreaPlacement placement, Color tint)
{
    return AddArea(parent, std::move(name), placement).Add<Image>(picture, tint);
}

Ref<Image> AddIcon(SceneObject& parent, std::string name, Drawing picture, AreaPlacement placement, Color tint)
{
    const auto icon = AddImage(parent, std::move(name), picture, placement, tint);
    icon->m_StopsTouches = false;
    return icon;
}

namespace {
struct ButtonColors {
    Color Background, Border, Caption;
};
ButtonColors ColorsOf(Look look)
{
    if (look == Look::Primary)
        return {.Background = AccentColor, .Border = AccentColor, .Caption = DarkColor};
    if (look == Look::Plain)
        return {.Background = PanelColor, .Border = BorderColor, .Caption = LightColor};
    return {.Background = PanelColor.WithAlpha(0.72f), .Border = BorderColor, .Caption = MutedColor};
}
}

/// Adds a button with a text. The Return key presses a `Primary` button.
Ref<Button> AddButton(SceneObject& parent, std::string name, ControlText caption, Look look, AreaPlacement placement)
{
    const ButtonColors colors = ColorsOf(look);
    auto& button = AddArea(parent, std::move(name), placement);
    AddBackground(button, colors.Background, colors.Border);
    const float size = look == Look::Quiet ? BodySize : LabelSize;
    const auto text = AddText(button, "Caption", std::move(caption), size, colors.Caption, Margins(12, 4), TextAlign::Center);
    text->m_Style.IsBold = true;
    text->m_MinSize = SmallSize;    // a caption that is too long shrinks, but not below this size
    if (look == Look::Primary)
        button.Add<DefaultControl>();
    return button.Add<Button>();
}

Ref<Button> AddPriceButton(SceneObject& parent, std::string name, Color priceColor, AreaPlacement placement)
{
    const auto button = AddButton(parent, std::move(name), "", Look::Plain, placement);
    button->Caption()->SetTint(priceColor);
    return button;
}

void SetHighlighted(Button& button, bool isHighlighted)
{
    button.m_IsChosen = isHighlighted;
    const auto background = button.Background();
    background->SetTint(isHighlighted ? Lerp(PanelColor, AccentColor, 0.14f) : PanelColor);
    background->m_BorderTint = isHighlighted ? AccentColor : BorderColor;
}

/// Highlights the button and lets the Return key press it, or undoes both.
void SetDefaultButton(Button& button, bool isDefault)
{
    SetHighlighted(button, isDefault);
    const auto marker = button.Get<DefaultControl>();    // the Return key presses the button that has this component
    if (isDefault && !marker)
        button.Object().Add<DefaultControl>();
    else if (!isDefault && marker)
        marker->Remove();
}

Ref<Slider> AddSlider(SceneObject& parent, std::string name, AreaPlacement placement)
{
    const auto slider = AddBar(parent, std::move(name), AccentColor, placement);
    slider->m_KnobSize = 32;
    slider->m_KnobTint = LightColor;
    slider->m_Thickness = 8;
    return slider;
}

Ref<Slider> AddBar(SceneObject& parent, std::string name, Color tint, AreaPlacement placement)
{
    const auto bar = AddArea(parent, std::move(name), placement).Add<Slider>();
    bar->m_TrackTint = DarkColor;
    bar->m_FillTint = tint;
    bar->m_Thickness = 12;
    return bar;
}

SceneObject& AddLoadingOverlay(SceneObject& parent, std::string name)
{
    auto& sheet = AddArea(parent, std::move(name), Fill);
    sheet.Add<Image>(DarkColor.WithAlpha(0.7f));
    AddArea(sheet, "Sign", Vec2{72, 72}).Add<Spinner>();
    sheet.SetActive(false);
    return sheet;
}

Ref<Toggle> AddToggle(SceneObject& parent, std::string name)
{
    const auto toggle = AddArea(parent, std::move(name), Vec2{72, 40}).Add<Toggle>();
    toggle->m_OffTint = PictureColor;
    toggle->m_OnTint = AccentColor;
    toggle->m_KnobTint = LightColor;
    return toggle;
}

/// Adds a field in which the player types. `placeholder` is only shown while the field is empty.
Ref<InputField> AddField(SceneObject& parent, std::string name, ControlText placeholder, AreaPlacement placement)
{
    auto& field = AddArea(parent, std::move(name), placement);
    AddBackground(field, DarkColor, BorderColor);
    AddText(field, "Placeholder", std::move(placeholder), BodySize, MutedColor.WithAlpha(0.7f), Margins(16, 4));
    const auto input = field.Add<InputField>();    // finds the placeholder, the only text in `field`
    input->m_Style.Tint = LightColor;
    input->m_Style.Size = BodySize;
    input->m_SelectionTint = AccentColor.WithAlpha(0.35f);
    return input;
}

/// Adds a control that shows the chosen option, and opens the list of all options. `DropDown` finds the child objects by the names
/// that they get here.
Ref<DropDown> AddDropDown(SceneObject& parent, std::string name, std::vector<DropDown::Option> options, AreaPlacement placement)
{
    const auto addIconAndCaption = [](SceneObject& option) {
        option.Add<ListLayout>(ListLayout::Direction::Across, 12.0f, Margins(16, 4));
        AddIcon(option, "Icon", {}, Vec2{32, 32});
        AddText(option, "Caption", "", BodySize, LightColor, Fill)->m_MinSize = SmallSize;
    };
    auto& control = AddArea(parent, std::move(name), placement);
    AddBackground(control, PanelColor, BorderColor);
    auto& chosen = AddArea(control, "Chosen", Fill);
    addIconAndCaption(chosen);
    AddImage(chosen, "Open", Drawing("controls/open"), Vec2{24, 24}, MutedColor);

    // The list is larger than any window, so that it gets each touch outside its rows. Such a touch closes it.
    auto& list = AddArea(control, "List", Vec2{10000, 10000});
    list.Get<Area>()->SetOnTop(true);
    auto& rows = AddArea(list, "Rows", Fill);    // `DropDown` places them beside the control when the list opens
    rows.Get<Area>()->SetFit(Fit::Height);
    AddBackground(rows, PanelColor, BorderColor);
    rows.Add<ListLayout>(ListLayout::Direction::Down, 4.0f, Margins(8));

    const auto dropDown = control.Add<DropDown>();
    dropDown->m_MakeRow = [addIconAndCaption](SceneObject& optionRows) -> SceneObject& {
        auto& row = AddArea(optionRows, "Row", FullWidth(ControlHeight));
        constexpr float rowCornerRadius = CornerRadius - 4;
        row.Add<Image>(PictureColor, rowCornerRadius);
        addIconAndCaption(row);
        row.Add<Button>();
        return row;
    };
    dropDown->SetOptions(std::move(options));
    return dropDown;
}

/// Adds a text between two arrow buttons. The caller decides what the buttons do.
Stepper AddStepper(SceneObject& parent, std::string name, AreaPlacement placement)
{
    auto& box = AddArea(parent, std::move(name), placement);
    AddBackground(box, DarkColor.WithAlpha(0.6f), BorderColor)->m_StopsTouches = false;
    const auto addArrow = [&](const char* arrowName, const char* icon, Anchor side) {
        constexpr float width = ControlHeight;
        const auto arrow = AddButton(box, arrowName, "", Look::Plain, {side, {}, {width, Stretched}});
        AddImage(arrow->Object(), "Icon", Drawing(icon), Vec2{24, 24}, LightColor);
        return arrow;
    };
    const auto value = AddText(box, "Value", "", BodySize, LightColor, Margins(ControlHeight + 8, 4), TextAlign::Center);
    value->m_MinSize = SmallSize;
    const auto previous = addArrow("PreviousButton", "controls/left", Anchor::AlongLeft);
    const auto next = addArrow("NextButton", "controls/right", Anchor::AlongRight);
    return {previous, next, value};
}

Ref<CustomUI::HorizontalSelector> AddSelector(SceneObject& parent, std::string name, ControlText label,
                                              std::vector<CustomUI::HorizontalSelectorData> data, AreaPlacement placement)
{
    auto& control = AddArea(parent, std::move(name), placement);
    control.Add<ListLayout>(ListLayout::Direction::Across, Gap);
    const auto selector = control.Add<CustomUI::HorizontalSelector>();
    selector->m_LabelText = AddText(control, "Label", std::move(label), BodySize, MutedColor, Fill);
    const auto stepper = AddStepper(control, "Values", Fill);
    selector->m_PreviousButton = stepper.Previous;
    selector->m_NextButton = stepper.Next;
    selector->m_DataText = stepper.Value;
    selector->m_CircularLoop = true;
    selector->m_Data = std::move(data);
    return selector;
}

/// Adds a small sign with the name of a key at one side of a control.
SceneObject& AddKeyCap(SceneObject& control, Key key, Anchor side, Vec2 distanceFromSide)
{
    // `ContentWidth` and `AutoSize` are only placeholders until `SetFit` sets the real size.
    auto& cap = AddArea(control, "Key", {side, distanceFromSide, {ContentWidth, 24}});
    cap.Get<Area>()->SetFit(Fit::Width);
    constexpr float cornerRadius = 6;
    cap.Add<Image>(LightColor, cornerRadius)->m_StopsTouches = false;
    cap.Add<ListLayout>(ListLayout::Direction::Across, 0.0f, Margins(8, 0));
    const auto text = AddText(cap, "Label", KeyLabel(key), SmallSize, DarkColor, AutoSize);
    text->Get<Area>()->SetFit(Fit::Both);
    text->m_Style.IsBold = true;
    return cap;
}

/// Adds the drawing of a round button, with an icon. The caller makes it a button.
SceneObject& AddPad(SceneObject& parent, std::string name, Drawing icon, AreaPlacement placement, Color ring)
{
    auto& pad = AddArea(parent, std::move(name), placement);
    const float diameter = placement.HighOffset.y - placement.LowOffset.y;
    const float cornerRadius = diameter / 2;    // makes the background round
    AddBackground(pad, DarkColor.WithAlpha(PadAlpha), ring, cornerRadius)->m_BorderWidth = 3;
    const float iconMargin = diameter * 0.26f;
    AddImage(pad, "Icon", icon, Margins(iconMargin), LightColor);
    return pad;
}

Ref<Joystick> AddJoystick(SceneObject& parent, std::string name, AreaPlacement placement)
{
    const auto stick = AddArea(parent, std::move(name), placement).Add<Joystick>();
    stick->m_RingTint = LightColor.WithAlpha(0.65f);
    stick->m_FillTint = DarkColor.WithAlpha(PadAlpha);
    stick->m_KnobTint = LightColor.WithAlpha(0.8f);
    return stick;
}
}
}
