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

/// Adds a copy of a battle control that the player can move and resize. `addPicture` adds what the player sees.
SceneObject& AddCopy(SceneObject& parent, const char* name, AreaPlacement placement, const std::function<void(SceneObject&)>& addPicture)
{
    auto& control = AddArea(parent, name, placement);
    control.Add<CustomLayoutButton>(name);
    addPicture(control);
    // `CustomLayoutButton` finds these buttons by their names.
    const auto addScaleButton = [&](const char* buttonName, const char* icon, Anchor corner) {
        constexpr float Size = 56;
        const AreaPlacement aroundCorner{corner, {-Size / 2, -Size / 2}, {Size, Size}};
        AddPad(control, buttonName, Drawing(icon), aroundCorner, Key::None, Accent).Add<Button>();
    };
    addScaleButton("ScaleDownButton", "controls/less", Anchor::TopLeft);
    addScaleButton("ScaleUpButton", "controls/more", Anchor::TopRight);
    return control;
}
}

/// Adds the screen on which the player moves and resizes the controls of a battle. It shows a copy of each control.
Ref<LayoutCustomizeView> AddLayoutEditor(SceneObject& parent)
{
    const auto view = AddView<LayoutCustomizeView>(parent, "LayoutCustomizeView");
    auto& screen = *view->m_ViewObject;
    screen.Add<Image>(Ink.WithAlpha(0.94f));
    auto& panel = AddPanel(screen, "Head", {Anchor::Top, {0, 160}, {760, ContentHeight}});
    const auto& texts = Texts.layoutCustomizeView;
    AddText(panel, "Title", &texts.title, TitleSize);
    AddText(panel, "Info", &texts.info, BodySize, Muted);
    auto& buttons = AddRow(panel, "Buttons");
    view->m_ResetButton = AddButton(buttons, "ResetButton", &texts.reset);
    const auto exitButton = AddButton(buttons, "ExitButton", &texts.exit, Look::Primary);
    exitButton->OnClick().Add(view.Get(), &ViewBase::Escape);

    auto& canvas = AddArea(screen, "Controls", Fill);
    view->m_ControlCanvas = canvas;
    // Adds a copy of each control in a table of `BattlePads`. `addPicture` adds what the copy looks like.
    const auto addCopies = [&](const auto& controls, auto addPicture) {
        for (const auto& row : controls) {
            const Vec2 size{row.Size, row.Size};
            const auto addRowPicture = [&](SceneObject& control) { addPicture(control, row, size); };
            auto& copy = AddCopy(canvas, row.Name, {row.ScreenCorner, row.Inwards, size}, addRowPicture);
            if (row.ArrangedField)    // null for controls that the options never hide
                view->m_Controls.*row.ArrangedField = copy;
        }
    };
    addCopies(BattlePads::Pads(), [](SceneObject& control, const BattlePad& pad, Vec2 size) {
        AddPad(control, "PreviewSprite", Drawing(pad.Icon), size, pad.Key);
    });
    addCopies(BattlePads::Sticks(), [](SceneObject& control, const BattleStick&, Vec2 size) {
        const auto picture = AddJoystick(control, "PreviewSprite", size);
        picture->SetEnabled(false);    // the player moves the whole copy, not the knob of the joystick
    });
    return view;
}
}
