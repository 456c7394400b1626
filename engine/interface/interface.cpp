#include "engine/interface/interface.h"

#include "engine/core/guard.h"
#include "engine/drawing/canvas.h"
#include "engine/input/input.h"
#include "engine/interface/input_field.h"
#include "engine/interface/key_map.h"
#include "engine/interface/key_navigation.h"
#include "engine/interface/pointer.h"
#include "engine/interface/visible_control.h"
#include "engine/interface/visual.h"

namespace {
bool g_IsLayoutRequested = false;
}

void Interface::RequestLayout() { g_IsLayoutRequested = true; }

void Interface::LayOutNew()
{
    if (!g_IsLayoutRequested)
        return;
    g_IsLayoutRequested = false;
    LayOutVisibleControls();    // the returned list isn't needed here
}

void Interface::Advance()
{
    for (const auto& event : Input::Events()) {
        Pointers::Handle(event);
        InputField::Handle(event);
    }
    KeyMap::UpdateAll();
    KeyNavigation::Advance();
}

void Interface::Draw(Canvas& canvas)
{
    const auto controls = LayOutVisibleControls();
    Pointers::UpdateHovered(controls);
    std::optional<Rect> clip;
    // Changes the clip rectangle only if necessary, because each change costs a draw call.
    const auto clipTo = [&](std::optional<Rect> next) {
        if (next == clip)
            return;
        if (clip)
            canvas.PopClip();
        if (next)
            canvas.PushClip(*next);
        clip = next;
    };
    for (const auto& control : controls) {
        if (control.Tint.a <= 0)
            continue;
        clipTo(control.Clip);
        canvas.SetView(control.ToScreen);
        // An error in one control is logged with the control's name. The others are still drawn.
        RunOrLogError(control.Object().Name(), [&] {
            // All components are refreshed before the first one is drawn, because a `Button` changes the `Image` beside it.
            control.Object().Each<ControlVisual>([](ControlVisual& visual) { visual.Refresh(); });
            control.Object().Each<ControlVisual>(
                [&](const ControlVisual& visual) { visual.Draw(canvas, control.Box->Bounds(), control.Tint); });
        });
    }
    clipTo(std::nullopt);
    KeyNavigation::Draw(canvas, controls);
    canvas.SetView({});
}
