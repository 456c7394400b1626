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
/// A control that can be moved, as the battle has it. `addPicture` shows it.
SceneObject& AddCopy(SceneObject& on, const char* name, Spot spot, const std::function<void(SceneObject&)>& addPicture)
{
    auto& control = AddArea(on, name, spot);
    control.Add<CustomLayoutButton>(name);
    addPicture(control);
    constexpr float ScaleButton = 56;
    for (const auto& [button, icon, side] :
         {std::tuple{"ScaleDownButton", "controls/less", Hang::TopLeft}, std::tuple{"ScaleUpButton", "controls/more", Hang::TopRight}})
        AddPad(control, button, Drawing(icon), {side, {-ScaleButton / 2, -ScaleButton / 2}, {ScaleButton, ScaleButton}}, Key::None, Accent)
            .Add<Button>();
    return control;
}
}

Ref<LayoutCustomizeView> AddLayoutEditor(SceneObject& on)
{
    const auto view = AddView<LayoutCustomizeView>(on, "LayoutCustomizeView");
    auto& screen = *view->m_ViewObject;
    screen.Add<Image>(Ink.WithAlpha(0.94f));
    auto& head = AddPanel(screen, "Head", {Hang::Top, {0, 160}, {760, 0}});
    const auto& texts = Texts.layoutCustomizeView;
    AddText(head, "Title", &texts.title, TitleSize);
    AddText(head, "Info", &texts.info, BodySize, Muted);
    auto& buttons = AddRow(head, "Buttons");
    view->m_ResetButton = AddButton(buttons, "ResetButton", &texts.reset);
    AddButton(buttons, "ExitButton", &texts.exit, Look::Primary)->OnClick().Add(view.Get(), &ViewBase::Escape);

    auto& canvas = AddArea(screen, "Controls", Spot());
    view->m_ControlCanvas = canvas;
    const auto addCopies = [&](const auto& plans, auto addPicture) {
        for (const auto& plan : plans) {
            const Vec2 size{plan.Size, plan.Size};
            auto& copy = AddCopy(canvas, plan.Name, {plan.Corner, plan.Inwards, size},
                                 [&](SceneObject& control) { addPicture(control, plan, size); });
            if (plan.Place)
                view->m_Controls.*plan.Place = copy;
        }
    };
    addCopies(BattlePads::Pads(), [](SceneObject& control, const BattlePad& pad, Vec2 size) {
        AddPad(control, "PreviewSprite", Drawing(pad.Icon), size, pad.Key);
    });
    addCopies(BattlePads::Sticks(),
              [](SceneObject& control, const BattleStick&, Vec2 size) { AddJoystick(control, "PreviewSprite", size)->SetEnabled(false); });
    return view;
}
}
