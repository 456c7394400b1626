#include "content/screens/overlays.h"

#include "content/screens/ads_panel.h"
#include "content/screens/style.h"
#include "engine/interface/key_navigation.h"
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
/// The orders of the `ScreenLayer`s. All are drawn in front of the other screens, `Toasts` in front of all.
enum LayerOrder { Ads = 100, Console, Dialogs, Toasts };

SceneObject& AddLayer(SceneBuilder& scene, const char* name, int order)
{
    auto& layer = scene.Add(name);
    layer.Add<ScreenLayer>(order);
    return layer;
}

enum class DialogKind : uint8_t { Alert, Confirm, Prompt };

/// Adds a hidden dialog. An alert has one button, the others have two. A prompt also has an input field.
Dialog::Box AddDialogBox(SceneObject& parent, const char* name, DialogKind kind)
{
    Dialog::Box box;
    auto& panel = AddPanel(parent, name, {Anchor::Middle, {}, {640, ContentHeight}});
    panel.Get<ListLayout>()->m_Margins = Margins(32);
    panel.Get<ListLayout>()->m_Gap = 28;
    panel.SetActive(false);
    box.Panel = panel;
    box.Text = AddText(panel, "Text", "", 24);
    if (kind == DialogKind::Prompt)
        box.Field = AddField(panel, "Field", "");
    auto& buttons = AddRow(panel, "Buttons");
    // The only button of an alert. In the other dialogs, it closes the dialog without confirming.
    box.Close = AddButton(buttons, "CloseButton", "", kind == DialogKind::Alert ? Look::Primary : Look::Plain);
    if (kind != DialogKind::Alert)
        box.Ok = AddButton(buttons, "OkButton", "", Look::Primary);
    return box;
}

/// Adds the hidden dialogs, one of each kind, in front of a sheet that darkens the screen.
void AddDialogs(SceneBuilder& scene)
{
    auto& layer = AddLayer(scene, "Dialog", Dialogs);
    auto& screen = AddArea(layer, "Shade", Fill);
    screen.Add<Image>(DarkColor.WithAlpha(0.6f));
    screen.Add<KeyNavigation>();
    screen.SetActive(false);
    const auto dialog = layer.Add<Dialog>();
    dialog->m_Layer = screen;
    dialog->m_Alert = AddDialogBox(screen, "Alert", DialogKind::Alert);
    dialog->m_Confirm = AddDialogBox(screen, "Confirm", DialogKind::Confirm);
    dialog->m_Prompt = AddDialogBox(screen, "Prompt", DialogKind::Prompt);
}

/// Adds the panel that shows a short message for some seconds.
void AddToast(SceneBuilder& scene)
{
    constexpr float BottomMargin = 88;    // in a battle, the toast appears above the ammo display
    auto& layer = AddLayer(scene, "Toast", Toasts);
    auto& panel = AddRowPanel(layer, "Panel", Anchor::Bottom, {0, BottomMargin});
    const auto toast = layer.Add<Toast>();
    toast->m_Panel = panel.Get<Area>();
    toast->m_ToastAnimator = panel.Add<Animator>("banner");
    toast->m_ToastAnimator->SetRealTime(true);    // also while the game is paused
    toast->m_Text = AddText(panel, "Text", "", BodySize, LightColor, AutoSize, TextAlign::Center);
    toast->m_Text->Get<Area>()->SetFit(Fit::Height);    // `Toast` sets the width
    toast->m_CloseButton = AddButton(panel, "CloseButton", "×", Look::Quiet, Vec2{48, 40});
}

/// Adds a toggle for each kind of entry, which shows or hides these entries.
void AddFilters(SceneObject& window, DebugConsole& console)
{
    auto& filters = AddRow(window, "Filters", 48);
    console.m_Filters = filters;
    const auto addFilter = [&](const char* name) {
        AddText(filters, name, name, BodySize, MutedColor);
        return AddToggle(filters, std::string(name) + "Toggle");
    };
    console.m_ToggleError = addFilter("Errors");
    console.m_ToggleWarning = addFilter("Warnings");
    console.m_ToggleInfo = addFilter("Information");
}

/// Adds the hidden window with the log of the game. The player can filter the entries by their kind.
void AddConsole(SceneBuilder& scene)
{
    auto& layer = AddLayer(scene, "DebugConsole", Console);
    auto& window = AddArea(layer, "Window", Margins(48));
    const auto background = window.Add<Image>(DarkColor.WithAlpha(0.94f), CornerRadius);
    background->m_BorderTint = BorderColor;
    background->m_BorderWidth = 2;
    window.Add<ListLayout>(ListLayout::Direction::Down, Gap, Margins(24));
    window.SetActive(false);

    const auto console = layer.Add<DebugConsole>();
    console->m_Window = window;
    auto& buttons = AddRow(window, "Buttons", 56);
    console->m_CopyButton = AddButton(buttons, "CopyButton", "Copy", Look::Quiet);
    console->m_ClearButton = AddButton(buttons, "ClearButton", "Clear", Look::Quiet);
    console->m_FilterButton = AddButton(buttons, "FilterButton", "Filter", Look::Quiet);
    console->m_CloseButton = AddButton(buttons, "CloseButton", "Close", Look::Quiet);
    AddFilters(window, *console);

    console->m_Entries = AddList(window, "Log", Fill);
    console->m_AddEntry = [](SceneObject& entries, std::string text) {
        AddText(entries, "Entry", std::move(text), SmallSize, LightColor)->m_Style.IsPlain = true;    // shows tags such as <b> as text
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
