#include "content/screens/layout_editor.h"

#include "content/screens/style.h"
#include "content/screens/view.h"
#include "game/menus/custom_layout_button.h"
#include "game/menus/layout_customize_view.h"

using namespace Korvane::View;
using namespace Style;

namespace {
constexpr float LargePad = 140, WalkPad = 124, SmallPad = 88, Stick = 240;

/// A control that can be moved. Its name is the key of its layout, in the battle and here.
struct Copy {
    const char* Name;
    const char* Icon;
    Hang Corner;
    Vec2 Inwards;
    float Size;
    Ref<SceneObject> ArrangedControls::*Place = nullptr;    // if the options decide whether it's there
};
const Copy Copies[] = {
    {"MoveLeftButton", "controls/left", Hang::BottomLeft, {48, 56}, WalkPad, &ArrangedControls::MoveLeftButton},
    {"MoveRightButton", "controls/right", Hang::BottomLeft, {200, 56}, WalkPad, &ArrangedControls::MoveRightButton},
    {"MovementJoystick", "", Hang::BottomLeft, {48, 40}, Stick, &ArrangedControls::MovementJoystick},
    {"LeapingButton", "controls/leap", Hang::BottomLeft, {300, 150}, SmallPad, &ArrangedControls::LeapingButton},
    {"CrouchButton", "controls/crouch", Hang::BottomLeft, {348, 44}, SmallPad, &ArrangedControls::CrouchButton},
    {"SprintButton", "controls/sprint", Hang::BottomLeft, {142, 204}, SmallPad},
    {"FireLeftButton", "controls/left", Hang::BottomRight, {210, 52}, LargePad, &ArrangedControls::FireLeftButton},
    {"FireRightButton", "controls/right", Hang::BottomRight, {38, 52}, LargePad, &ArrangedControls::FireRightButton},
    {"FireButton", "controls/fire", Hang::BottomRight, {38, 52}, LargePad, &ArrangedControls::SingleFireButton},
    {"FireJoystick", "", Hang::BottomRight, {38, 40}, Stick, &ArrangedControls::FireJoystick},
    {"ReloadButton", "controls/reload", Hang::BottomRight, {378, 36}, SmallPad},
    {"SwapWeaponButton", "controls/swap", Hang::BottomRight, {482, 36}, SmallPad},
    {"GrenadeButton", "controls/grenade", Hang::BottomRight, {152, 224}, SmallPad},
    {"HealButton", "controls/heal", Hang::BottomRight, {42, 236}, SmallPad},
};

SceneObject& AddCopy(SceneObject& on, const Copy& copy)
{
    const Vec2 size{copy.Size, copy.Size};
    auto& control = on.AddChild(copy.Name);
    control.Add<Area>(copy.Corner, copy.Inwards, size);
    control.Add<CustomLayoutButton>(copy.Name);
    if (copy.Icon[0] == '\0')
        AddJoystick(control, "PreviewSprite", size)->SetEnabled(false);
    else
        AddPad(control, "PreviewSprite", Drawing(copy.Icon), size, Key::None);
    constexpr float ScaleButton = 56;
    for (const auto& [name, icon, side] : {std::tuple{"ScaleDownButton", "controls/less", Hang::TopLeft}, std::tuple{"ScaleUpButton", "controls/more", Hang::TopRight}})
        AddPad(control, name, Drawing(icon), {side, {-ScaleButton / 2, -ScaleButton / 2}, {ScaleButton, ScaleButton}}, Key::None, Accent).Add<Button>();
    return control;
}
}

Ref<LayoutCustomizeView> AddLayoutEditor(SceneObject& on)
{
    const auto view = AddView<LayoutCustomizeView>(on, "LayoutCustomizeView");
    auto& screen = *view->m_ViewObject;
    screen.Add<Image>(Ink.WithAlpha(0.94f));
    auto& head = AddPanel(screen, "Head", {Hang::Top, {0, 160}, {760, 0}});
    view->m_TitleText = AddText(head, "Title", "", TitleSize);
    view->m_InfoText = AddText(head, "Info", "", BodySize, Muted);
    auto& buttons = AddRow(head, "Buttons");
    view->m_ResetButton = AddButton(buttons, "ResetButton", "");
    view->m_ExitButton = AddButton(buttons, "ExitButton", "", Look::Primary);

    auto& canvas = screen.AddChild("Controls");
    canvas.Add<Area>();
    view->m_ControlCanvas = canvas;
    for (const auto& copy : Copies) {
        auto& control = AddCopy(canvas, copy);
        if (copy.Place)
            view->m_Controls.*copy.Place = control;
    }
    return view;
}
