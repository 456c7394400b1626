#include "content/screens/overlays.h"

#include "content/screens/ads_panel.h"
#include "content/screens/style.h"
#include "engine/interface/key_walk.h"
#include "engine/interface/list_layout.h"
#include "engine/interface/screen_layer.h"
#include "engine/motion/animator.h"
#include "engine/scene/scenes.h"
#include "game/frame/debug_console.h"
#include "game/frame/dialog.h"
#include "game/frame/toast.h"

namespace Korvane {
using namespace Style;

namespace {
enum Order { Ads = 100, Console, Dialogs, Toasts };    // above all screens, from below

SceneObject& AddLayer(SceneBuilder& scene, const char* name, int order)
{
    auto& layer = scene.Add(name);
    layer.Add<ScreenLayer>(order);
    return layer;
}

enum class Kind : uint8_t { Alert, Confirm, Prompt };

Dialog::Box AddBox(SceneObject& on, const char* name, Kind kind)
{
    Dialog::Box box;
    auto& panel = AddPanel(on, name, {Hang::Middle, {}, {640, 0}});
    panel.Get<ListLayout>()->m_Margins = Margins(32);
    panel.Get<ListLayout>()->m_Gap = 28;
    panel.SetActive(false);
    box.Panel = panel;
    box.Text = AddText(panel, "Text", "", 24);
    if (kind == Kind::Prompt)
        box.Field = AddField(panel, "Field", "");
    auto& buttons = AddRow(panel, "Buttons");
    box.Close = AddButton(buttons, "CloseButton", "", kind == Kind::Alert ? Look::Primary : Look::Plain);
    if (kind != Kind::Alert)
        box.Ok = AddButton(buttons, "OkButton", "", Look::Primary);
    return box;
}

void AddDialogs(SceneBuilder& scene)
{
    auto& root = AddLayer(scene, "Dialog", Dialogs);
    auto& shade = AddArea(root, "Shade", Spot());
    shade.Add<Image>(Ink.WithAlpha(0.6f));
    shade.Add<KeyWalk>();
    shade.SetActive(false);
    const auto dialog = root.Add<Dialog>();
    dialog->m_Layer = shade;
    dialog->m_Alert = AddBox(shade, "Alert", Kind::Alert);
    dialog->m_Confirm = AddBox(shade, "Confirm", Kind::Confirm);
    dialog->m_Prompt = AddBox(shade, "Prompt", Kind::Prompt);
}

/// Between the pads of a battle, above the rounds.
void AddToast(SceneBuilder& scene)
{
    constexpr float Above = 88;
    auto& root = AddLayer(scene, "Toast", Toasts);
    auto& panel = AddPanel(root, "Panel", {Hang::Bottom, {0, Above}, {0, 0}});
    panel.Get<Area>()->SetFit(Fit::Both);
    panel.Get<ListLayout>()->m_Direction = ListLayout::Direction::Across;
    const auto toast = root.Add<Toast>();
    toast->m_Panel = panel.Get<Area>();
    toast->m_ToastAnimator = panel.Add<Animator>("banner");
    toast->m_ToastAnimator->SetRealTime(true);
    toast->m_Text = AddText(panel, "Text", "", BodySize, Light, Vec2{}, TextAlign::Center);
    toast->m_Text->Get<Area>()->SetFit(Fit::Height);
    toast->m_CloseButton = AddButton(panel, "CloseButton", "×", Look::Quiet, Vec2{48, 40});
}

void AddConsole(SceneBuilder& scene)
{
    auto& root = AddLayer(scene, "DebugConsole", Console);
    auto& window = AddArea(root, "Window", Margins(48));
    const auto ground = window.Add<Image>(Ink.WithAlpha(0.94f), Corner);
    ground->m_BorderTint = Edge;
    ground->m_BorderWidth = 2;
    window.Add<ListLayout>(ListLayout::Direction::Down, Gap, Margins(24));
    window.SetActive(false);

    const auto console = root.Add<DebugConsole>();
    console->m_Window = window;
    auto& buttons = AddRow(window, "Buttons", 56);
    console->m_CopyButton = AddButton(buttons, "CopyButton", "Copy", Look::Quiet);
    console->m_ClearButton = AddButton(buttons, "ClearButton", "Clear", Look::Quiet);
    console->m_FilterButton = AddButton(buttons, "FilterButton", "Filter", Look::Quiet);
    console->m_CloseButton = AddButton(buttons, "CloseButton", "Close", Look::Quiet);

    auto& filters = AddRow(window, "Filters", 48);
    console->m_Filters = filters;
    const auto filter = [&](const char* name) {
        AddText(filters, name, name, BodySize, Muted);
        return AddToggle(filters, std::string(name) + "Toggle");
    };
    console->m_ToggleError = filter("Errors");
    console->m_ToggleWarning = filter("Warnings");
    console->m_ToggleInfo = filter("Information");

    console->m_Entries = AddList(window, "Log", Spot());
    console->m_AddEntry = [](SceneObject& entries, std::string text) {
        AddText(entries, "Entry", std::move(text), SmallSize, Light)->m_Style.IsPlain = true;
    };
}
}

void AddOverlays(SceneBuilder& scene)
{
    AddAdsPanel(scene, Ads);
    AddDialogs(scene);
    AddToast(scene);
    AddConsole(scene);
}
}
