#include "content/screens/layout_editor.h"

#include "content/screens/battle_pads.h"
#include "content/screens/style.h"
#include "content/screens/view.h"
#include "game/frame/language_manager.h"
#include "game/menus/custom_layout_button.h"
#include "game/menus/layout_customize_view.h"

namespace Korvane {
using namespace View;
using namespace Style;

namespace {
const auto& Texts = LanguageManager::Data();

/// Adds the two buttons with which the player resizes the copy of a control. `CustomLayoutButton` finds them by their names.
void AddScaleButtons(SceneObject& copy)
{
    const auto addScaleButton = [&](const char* name, const char* icon, Anchor corner) {
        constexpr float Size = 56;
        constexpr Vec2 halfOutside{-Size / 2, -Size / 2};    // negative: outwards from the corner
        const AreaPlacement aroundCorner{corner, halfOutside, {Size, Size}};
        AddPad(copy, name, Drawing(icon), aroundCorner, AccentColor).Add<Button>();
    };
    addScaleButton("ScaleDownButton", "controls/less", Anchor::TopLeft);
    addScaleButton("ScaleUpButton", "controls/more", Anchor::TopRight);
}

/// Adds a copy of each control of a battle. The player can move and resize the copies.
void AddCopies(SceneObject& canvas, LayoutCustomizeView& view)
{
    const auto addCopy = [&](const auto& control) -> SceneObject& {
        const AreaPlacement placement{control.ScreenCorner, control.Inwards, {control.Size, control.Size}};
        SceneObject& copy = AddArea(canvas, control.Name, placement);
        copy.Add<CustomLayoutButton>(control.Name);    // lets the player move it, and stores the new position
        // The player's options can hide some controls. The view then hides their copies, too.
        const bool canBeHidden = control.HideableField != nullptr;
        if (canBeHidden)
            view.m_Controls.*control.HideableField = copy;
        return copy;
    };
    for (const auto& pad : BattlePads::Pads()) {
        auto& copy = addCopy(pad);
        auto& picture = AddPad(copy, "PreviewSprite", Drawing(pad.Icon), Vec2{pad.Size, pad.Size});
        AddKeyCap(picture, pad.Key);
        AddScaleButtons(copy);
    }
    for (const auto& stick : BattlePads::Sticks()) {
        auto& copy = addCopy(stick);
        const auto picture = AddJoystick(copy, "PreviewSprite", Vec2{stick.Size, stick.Size});
        picture->SetEnabled(false);    // the player moves the whole copy, not the knob of the joystick
        AddScaleButtons(copy);
    }
}
}

/// Adds the screen on which the player moves and resizes the controls of a battle. It shows a copy of each control.
Ref<LayoutCustomizeView> AddLayoutEditor(SceneObject& parent)
{
    const auto view = AddView<LayoutCustomizeView>(parent, "LayoutCustomizeView");
    auto& screen = *view->m_ViewObject;
    screen.Add<Image>(DarkColor.WithAlpha(0.94f));
    auto& panel = AddPanel(screen, "Head", {Anchor::Top, {0, 160}, {760, ContentHeight}});
    const auto& texts = Texts.layoutCustomizeView;
    AddText(panel, "Title", &texts.title, TitleSize);
    AddText(panel, "Info", &texts.info, BodySize, MutedColor);
    auto& buttons = AddRow(panel, "Buttons");
    view->m_ResetButton = AddButton(buttons, "ResetButton", &texts.reset);
    const auto exitButton = AddButton(buttons, "ExitButton", &texts.exit, Look::Primary);
    exitButton->OnClick().Add(view.Get(), &ViewBase::Escape);

    auto& canvas = AddArea(screen, "Controls", Fill);
    view->m_ControlCanvas = canvas;
    AddCopies(canvas, *view);
    return view;
}
}
