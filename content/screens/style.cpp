#include "content/screens/style.h"

#include "engine/core/time.h"
#include "engine/drawing/canvas.h"
#include "engine/interface/grid_layout.h"
#include "engine/interface/key_walk.h"
#include "engine/interface/list_layout.h"

namespace Korvane {
namespace {
constexpr float Thin = 2;      // width of an edge
constexpr float Inset = 24;    // from an edge to what it holds
constexpr float PadAlpha = 0.55f;

Ref<Image> AddBox(SceneObject& control, Color tint, Color edge, float corner = Style::Corner)
{
    const auto box = control.Add<Image>(tint, corner);
    box->m_BorderTint = edge;
    box->m_BorderWidth = Thin;
    return box;
}

/// Dark at one side, clear at the other.
class Shade : public Component, public Visual {
public:
    static constexpr float FadeWidth = 130;
    explicit Shade(bool isAtLeft) : m_IsAtLeft(isAtLeft) {}

private:
    bool StopsTouches() const override { return true; }
    void Draw(Canvas& canvas, Rect area, Color tint) const override
    {
        const Color dark = Style::Ink.WithAlpha(0.92f) * tint, clear = dark.WithAlpha(0);
        const Color left = m_IsAtLeft ? dark : clear, right = m_IsAtLeft ? clear : dark;
        const float columns[] = {area.Min.x, m_IsAtLeft ? area.Max.x - FadeWidth : area.Min.x + FadeWidth, area.Max.x};
        const float rows[] = {area.Min.y, area.Max.y};
        canvas.Grid(columns, rows, std::array{left, dark, right, left, dark, right});
    }

    bool m_IsAtLeft;
};

/// Takes no room while it says nothing.
class Line : public Label {
public:
    using Label::Label;
    Vec2 WantedSize(float width) const override { return Text().empty() ? Vec2{} : Label::WantedSize(width); }
};

/// Dots that run in a circle.
class WaitSign : public Component, public Visual {
    void Draw(Canvas& canvas, Rect area, Color tint) const override
    {
        constexpr int Dots = 8;
        constexpr float TurnSeconds = 1, DotSize = 6;
        const auto turn = static_cast<float>(std::fmod(Time::RealNow() / TurnSeconds, 1));
        for (int i = 0; i < Dots; ++i) {
            const float part = static_cast<float>(i) / Dots;
            const float angle = -2 * Pi * part;
            const float age = std::fmod(turn - part + 1, 1.0f);
            const Vec2 place = area.Center() + Vec2{std::cos(angle), std::sin(angle)} * (area.Size().y / 2 - DotSize);
            canvas.Disc(place, DotSize, Style::Accent.WithAlpha(1 - age) * tint);
        }
    }
};
}

namespace Style {
SceneObject& AddArea(SceneObject& on, std::string name, Spot spot)
{
    auto& area = on.AddChild(std::move(name));
    area.Add<Area>(spot);
    return area;
}

SceneObject& AddPanel(SceneObject& on, std::string name, Spot spot)
{
    auto& panel = AddArea(on, std::move(name), spot);
    if (spot.Low.y == spot.High.y)
        panel.Get<Area>()->SetFit(Fit::Height);
    AddBox(panel, Panel.WithAlpha(0.94f), Edge, 18);
    panel.Add<ListLayout>(ListLayout::Direction::Down, Gap, Margins(Inset));
    return panel;
}

void AddShade(SceneObject& on, Hang side, float width)
{
    AddArea(on, "Shade", {side, {}, {width + Shade::FadeWidth, 0}}).Add<Shade>(side.Low.x == 0);
}

SceneObject& AddGround(SceneObject& on, std::string name, Spot spot, Color tint)
{
    auto& ground = AddArea(on, std::move(name), spot);
    const auto image = ground.Add<Image>(tint, Corner);
    image->m_StopsTouches = false;
    image->m_BorderTint = Edge;    // at night it is all that tells where the panel ends
    image->m_BorderWidth = 2;
    return ground;
}

SceneObject& AddColumn(SceneObject& on, std::string name, Spot spot, float gap)
{
    auto& column = AddArea(on, std::move(name), spot);
    column.Get<Area>()->SetFit(Fit::Height);
    column.Add<ListLayout>(ListLayout::Direction::Down, gap);
    return column;
}

SceneObject& AddRow(SceneObject& on, std::string name, float height)
{
    auto& row = AddArea(on, std::move(name), {Hang::AlongTop, {}, {0, height}});
    row.Add<ListLayout>(ListLayout::Direction::Across, Gap);
    return row;
}

SceneObject& AddGrid(SceneObject& on, std::string name, Vec2 cell, Vec2 gaps, int columns, Margins margins)
{
    auto& grid = AddArea(on, std::move(name), {Hang::AlongTop, {}, {}});
    grid.Get<Area>()->SetFit(Fit::Height);
    grid.Add<GridLayout>(cell, gaps, margins, columns);
    return grid;
}

Ref<Image> AddRowGround(SceneObject& row)
{
    const auto ground = AddBox(row, Panel, Edge);
    ground->m_StopsTouches = false;
    return ground;
}

SceneObject& AddList(SceneObject& on, std::string name, Spot spot)
{
    auto& list = AddArea(on, std::move(name), spot);
    const auto view = list.Add<ScrollView>();
    view->m_BarWidth = 20;
    view->m_BarTint = Muted.WithAlpha(0.5f);
    auto& rows = AddArea(list, "Rows", {Hang::AlongTop, {}, {}});
    rows.Get<Area>()->SetFit(Fit::Height);
    rows.Add<ListLayout>(ListLayout::Direction::Down, Gap / 2);
    return rows;
}

Ref<Label> AddText(SceneObject& on, std::string name, Wording words, float size, Color tint, TextAlign align)
{
    const auto text = AddText(on, std::move(name), std::move(words), size, tint, {Hang::AlongTop, {}, {}}, align);
    text->Get<Area>()->SetFit(Fit::Height);
    return text;
}

Ref<Label> AddText(SceneObject& on, std::string name, Wording words, float size, Color tint, Spot spot, TextAlign align)
{
    const auto text = AddArea(on, std::move(name), spot).Add<Label>(std::move(words), size, tint);
    text->m_Style.IsBold = size >= LabelSize;
    text->m_Style.Align = align;
    return text;
}

Ref<Label> AddOutlined(SceneObject& on, const char* name, float size, Color tint, Spot spot, TextAlign align)
{
    const auto text = AddText(on, name, "", size, tint, spot, align);
    text->m_Style.Outline = size / 10;
    return text;
}

Ref<Label> AddLine(SceneObject& column, const char* name, float size, Color tint, TextAlign align)
{
    auto& line = AddArea(column, name, {Hang::AlongTop, {}, {}});
    line.Get<Area>()->SetFit(Fit::Height);
    const auto text = line.Add<Line>("", size, tint);
    text->m_Style.IsBold = true;
    text->m_Style.Outline = size / 10;
    text->m_Style.Align = align;
    return text;
}

Ref<Image> AddImage(SceneObject& on, std::string name, Drawing picture, Spot spot, Color tint)
{
    return AddArea(on, std::move(name), spot).Add<Image>(picture, tint);
}

Ref<Button> AddButton(SceneObject& on, std::string name, Wording caption, Look look, Spot spot)
{
    struct Colours {
        Color Ground, Edge, Caption;
    };
    static constexpr Colours looks[] = {{Accent, Accent, Ink}, {Panel, Edge, Light}, {Panel.WithAlpha(0.72f), Edge, Muted}};
    const auto& colours = looks[static_cast<size_t>(look)];
    auto& button = AddArea(on, std::move(name), spot);
    AddBox(button, colours.Ground, colours.Edge);
    const float size = look == Look::Quiet ? BodySize : LabelSize;
    const auto text = AddText(button, "Caption", std::move(caption), size, colours.Caption, Margins(12, 4), TextAlign::Center);
    text->m_Style.IsBold = true;
    text->m_SmallestSize = SmallSize;    // some languages need more room
    if (look == Look::Primary)
        button.Add<FirstChoice>();
    return button.Add<Button>();
}

Ref<Button> AddPriceButton(SceneObject& on, std::string name, Color currency, Spot spot)
{
    const auto button = AddButton(on, std::move(name), "", Look::Plain, spot);
    button->Caption()->SetTint(currency);
    return button;
}

void Select(Button& button, bool selected)
{
    button.m_IsChosen = selected;
    const auto ground = button.Background();
    ground->SetTint(selected ? Lerp(Panel, Accent, 0.14f) : Panel);
    ground->m_BorderTint = selected ? Accent : Edge;
}

void Propose(Button& button, bool proposed)
{
    Select(button, proposed);
    const auto choice = button.Get<FirstChoice>();
    if (proposed && !choice)
        button.Object().Add<FirstChoice>();
    else if (!proposed && choice)
        choice->Remove();
}

Ref<Slider> AddSlider(SceneObject& on, std::string name, Spot spot)
{
    const auto slider = AddBar(on, std::move(name), Accent, spot);
    slider->m_KnobSize = 32;
    slider->m_KnobTint = Light;
    slider->m_Thickness = 8;
    return slider;
}

Ref<Slider> AddBar(SceneObject& on, std::string name, Color tint, Spot spot)
{
    const auto bar = AddArea(on, std::move(name), spot).Add<Slider>();
    bar->m_TrackTint = Ink;
    bar->m_FillTint = tint;
    bar->m_Thickness = 12;
    return bar;
}

SceneObject& AddWaitSheet(SceneObject& on, std::string name)
{
    auto& sheet = AddArea(on, std::move(name), Spot());
    sheet.Add<Image>(Ink.WithAlpha(0.7f));
    AddArea(sheet, "Sign", Vec2{72, 72}).Add<WaitSign>();
    sheet.SetActive(false);
    return sheet;
}

Ref<Toggle> AddToggle(SceneObject& on, std::string name)
{
    const auto toggle = AddArea(on, std::move(name), Vec2{72, 40}).Add<Toggle>();
    toggle->m_OffTint = Display;
    toggle->m_OnTint = Accent;
    toggle->m_KnobTint = Light;
    return toggle;
}

Ref<InputField> AddField(SceneObject& on, std::string name, Wording placeholder, Spot spot)
{
    auto& field = AddArea(on, std::move(name), spot);
    AddBox(field, Ink, Edge);
    AddText(field, "Placeholder", std::move(placeholder), BodySize, Muted.WithAlpha(0.7f), Margins(16, 4));
    const auto input = field.Add<InputField>();
    input->m_Style.Tint = Light;
    input->m_Style.Size = BodySize;
    input->m_SelectionTint = Accent.WithAlpha(0.35f);
    return input;
}

Ref<DropDown> AddDropDown(SceneObject& on, std::string name, std::vector<DropDown::Option> options, Spot spot)
{
    const auto addContent = [](SceneObject& to) {
        to.Add<ListLayout>(ListLayout::Direction::Across, 12.0f, Margins(16, 4));
        AddImage(to, "Icon", {}, Vec2{32, 32})->m_StopsTouches = false;
        AddText(to, "Caption", "", BodySize, Light, Spot())->m_SmallestSize = SmallSize;
    };
    auto& control = AddArea(on, std::move(name), spot);
    AddBox(control, Panel, Edge);
    auto& chosen = AddArea(control, "Chosen", Spot());
    addContent(chosen);
    AddImage(chosen, "Open", Drawing("controls/open"), Vec2{24, 24}, Muted);

    auto& list = AddArea(control, "List", Vec2{10000, 10000});    // wider than any window
    list.Get<Area>()->SetOnTop(true);
    auto& rows = AddArea(list, "Rows", Spot());
    rows.Get<Area>()->SetFit(Fit::Height);
    AddBox(rows, Panel, Edge);
    rows.Add<ListLayout>(ListLayout::Direction::Down, 4.0f, Margins(8));

    const auto dropDown = control.Add<DropDown>();
    dropDown->m_MakeRow = [addContent](SceneObject& to) -> SceneObject& {
        auto& row = AddArea(to, "Row", Wide);
        row.Add<Image>(Display, Corner - 4);
        addContent(row);
        row.Add<Button>();
        return row;
    };
    dropDown->SetOptions(std::move(options));
    return dropDown;
}

Stepper AddStepper(SceneObject& on, std::string name, Spot spot)
{
    auto& box = AddArea(on, std::move(name), spot);
    AddBox(box, Ink.WithAlpha(0.6f), Edge)->m_StopsTouches = false;
    const auto addArrow = [&](const char* arrowName, const char* icon, Hang side) {
        const auto arrow = AddButton(box, arrowName, "", Look::Plain, {side, {}, {ControlHeight, 0}});
        AddImage(arrow->Object(), "Icon", Drawing(icon), Vec2{24, 24}, Light);
        return arrow;
    };
    const auto value = AddText(box, "Value", "", BodySize, Light, Margins(ControlHeight + 8, 4), TextAlign::Center);
    value->m_SmallestSize = SmallSize;
    return {addArrow("PreviousButton", "controls/left", Hang::AlongLeft), addArrow("NextButton", "controls/right", Hang::AlongRight),
            value};
}

Ref<CustomUI::HorizontalSelector> AddSelector(SceneObject& on, std::string name, Wording label,
                                              std::vector<CustomUI::HorizontalSelectorData> data, Spot spot)
{
    auto& control = AddArea(on, std::move(name), spot);
    control.Add<ListLayout>(ListLayout::Direction::Across, Gap);
    const auto selector = control.Add<CustomUI::HorizontalSelector>();
    selector->m_LabelText = AddText(control, "Label", std::move(label), BodySize, Muted, Spot());
    const auto stepper = AddStepper(control, "Values", Spot());
    selector->m_PreviousButton = stepper.Previous;
    selector->m_NextButton = stepper.Next;
    selector->m_DataText = stepper.Value;
    selector->m_CircularLoop = true;
    selector->m_Data = std::move(data);
    return selector;
}

SceneObject& AddKeyCap(SceneObject& on, Key key, Hang side, Vec2 inwards)
{
    auto& cap = AddArea(on, "Key", {side, inwards, {0, 24}});
    cap.Get<Area>()->SetFit(Fit::Width);
    cap.Add<Image>(Light, 6)->m_StopsTouches = false;
    cap.Add<ListLayout>(ListLayout::Direction::Across, 0.0f, Margins(8, 0));
    const auto text = AddText(cap, "Label", KeyLabel(key), SmallSize, Ink, Vec2{});
    text->Get<Area>()->SetFit(Fit::Both);
    text->m_Style.IsBold = true;
    return cap;
}

SceneObject& AddPad(SceneObject& on, std::string name, Drawing icon, Spot spot, Key key, Color ring)
{
    auto& pad = AddArea(on, std::move(name), spot);
    const float size = spot.High.y - spot.Low.y;
    AddBox(pad, Ink.WithAlpha(PadAlpha), ring, size / 2)->m_BorderWidth = 3;
    AddImage(pad, "Icon", icon, Margins(size * 0.26f), Light);
    if (key != Key::None)
        AddKeyCap(pad, key);
    return pad;
}

Ref<Joystick> AddJoystick(SceneObject& on, std::string name, Spot spot)
{
    const auto stick = AddArea(on, std::move(name), spot).Add<Joystick>();
    stick->m_RingTint = Light.WithAlpha(0.65f);
    stick->m_FillTint = Ink.WithAlpha(PadAlpha);
    stick->m_KnobTint = Light.WithAlpha(0.8f);
    return stick;
}
}
}
