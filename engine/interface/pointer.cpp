#include "engine/interface/pointer.h"

#include "engine/core/guard.h"
#include "engine/interface/input_field.h"
#include "engine/interface/scroll_view.h"
#include "engine/interface/visible_control.h"
#include "engine/interface/visual.h"

namespace {
constexpr float MinScrollDistance = 12;    // units; a finger that moves less than this still presses the control

/// A finger, the mouse or a key that is down.
struct ActivePress {
    Pointer State;
    Ref<SceneObject> Target{};    // the control that gets the touch; empty while the finger scrolls
    Ref<ScrollView> List{};       // the list around the control, if any
    bool IsScrolling = false;
    bool IsOutsideControls = false;
};
std::vector<ActivePress> g_Presses;
Ref<SceneObject> g_Hovered;

/// Calls `call(PointerTarget&)` for the object's components that react to touches.
template <class Call>
void CallTargets(const Ref<SceneObject>& object, Call call)
{
    if (!object || !object->IsActive())
        return;
    for (size_t i = 0; i < object->Components().size(); ++i) {    // no iterators: `call` may add components
        Component& component = *object->Components()[i];
        auto* target = component.As<PointerTarget>();
        if (target && component.IsEnabled())
            RunOrLogError(component.ClassName(), [&] { call(*target); });    // after an error, the other components still get the touch
    }
}

bool HasPointerTarget(const SceneObject& object)
{
    const auto& components = object.Components();
    return std::any_of(components.begin(), components.end(),
                       [](const auto& component) { return component->IsEnabled() && component->template As<PointerTarget>(); });
}

bool StopsTouches(const SceneObject& object)
{
    bool stops = HasPointerTarget(object);
    object.Each<ControlVisual>([&](const ControlVisual& visual) { stops |= visual.StopsTouches(); });
    return stops;
}

/// Returns the frontmost control that stops touches at this point, or null.
const VisibleControl* FindFrontmost(const std::vector<VisibleControl>& controls, Vec2 screenPoint)
{
    const auto found = std::find_if(controls.rbegin(), controls.rend(), [&](const VisibleControl& control) {
        return control.BlocksTouches && control.Contains(screenPoint) && StopsTouches(control.Object());
    });
    return found == controls.rend() ? nullptr : &*found;
}

/// Returns the control's object, or the nearest one above it, that reacts to touches.
Ref<SceneObject> TargetOf(const VisibleControl& control)
{
    SceneObject* object = control.IsInteractable ? &control.Object() : nullptr;
    while (object && !HasPointerTarget(*object))
        object = object->Parent();
    return object;
}

std::vector<ActivePress>::iterator FindPress(int finger)
{
    return std::find_if(g_Presses.begin(), g_Presses.end(), [&](const ActivePress& press) { return press.State.Finger == finger; });
}

/// Called when a finger or the mouse button goes down. The control at this position gets the touch until `EndPress`.
void BeginPress(int finger, Vec2 position)
{
    const auto controls = LayOutVisibleControls();
    const VisibleControl* hit = FindFrontmost(controls, position);
    ActivePress press{.State = {.Finger = finger, .Start = position, .Position = position}, .IsOutsideControls = !hit};
    if (hit) {
        press.Target = TargetOf(*hit);    // empty if nothing there reacts to touches, for example on a panel
        press.List = hit->Object().GetInParents<ScrollView>();
    }
    InputField::HandleTouch(press.Target);    // a touch elsewhere takes the focus away from a text field
    if (press.List)
        press.List->HoldStill();    // the list may still be gliding
    g_Presses.push_back(press);
    CallTargets(press.Target, [&](PointerTarget& target) { target.OnPointerDown(press.State); });
}

bool UsesDrags(const Ref<SceneObject>& object)
{
    bool uses = false;
    CallTargets(object, [&](const PointerTarget& target) { uses |= target.UsesDrags(); });
    return uses;
}

/// Called when a finger that is down moves. The movement goes to the control under the finger, or scrolls the list around that control.
void MovePress(int finger, Vec2 position)
{
    const auto found = FindPress(finger);
    if (found == g_Presses.end())
        return;
    const Vec2 movement = position - found->State.Position;
    found->State.Position = position;
    const ActivePress press = *found;    // a copy, because the callbacks may add and remove presses
    if (press.IsScrolling) {
        if (press.List)
            press.List->Drag(movement);
        return;
    }
    const bool isFarEnough = Distance(position, press.State.Start) > MinScrollDistance;
    const bool scrollsList = press.List && isFarEnough && !UsesDrags(press.Target);    // a slider, for example, uses drags itself
    if (scrollsList) {
        // From now on, the finger scrolls the list. So the control is released, without a click.
        found->IsScrolling = true;
        found->Target = nullptr;
        CallTargets(press.Target, [&](PointerTarget& target) { target.OnPointerUp(press.State); });
        if (press.List)    // `OnPointerUp` may have destroyed it
            press.List->Drag(position - press.State.Start);
    } else {
        CallTargets(press.Target, [&](PointerTarget& target) { target.OnPointerMove(press.State); });
    }
}

/// Ends a press: a finger was lifted, or the key that pressed the control was released. `isClick`: this happened over the control that was
/// pressed.
void EndPress(int finger, Vec2 position, bool isClick)
{
    const auto found = FindPress(finger);
    if (found == g_Presses.end())
        return;
    ActivePress press = *found;
    g_Presses.erase(found);
    press.State.Position = position;
    press.State.IsClick = isClick;
    CallTargets(press.Target, [&](PointerTarget& target) { target.OnPointerUp(press.State); });
    if (press.List)
        press.List->LetGo();    // the list may glide on
}

/// Whether this point lies on the control that was pressed.
bool IsOnTarget(const ActivePress& press, Vec2 screenPoint)
{
    const auto controls = LayOutVisibleControls();
    const VisibleControl* hit = FindFrontmost(controls, screenPoint);
    return hit && press.Target && TargetOf(*hit) == press.Target;
}

/// Scrolls the list at this point, if there is one.
void TurnWheel(Vec2 screenPoint, float steps)
{
    const auto controls = LayOutVisibleControls();
    const VisibleControl* hit = FindFrontmost(controls, screenPoint);
    const auto list = hit ? hit->Object().GetInParents<ScrollView>() : nullptr;
    if (list)
        list->TurnWheel(steps);
}
}

void Pointers::Handle(const InputEvent& event)
{
    switch (event.What) {
    case InputEvent::Kind::TouchBegan: BeginPress(event.Finger, event.Position); break;
    case InputEvent::Kind::TouchMoved: MovePress(event.Finger, event.Position); break;
    case InputEvent::Kind::TouchEnded: {
        const auto press = FindPress(event.Finger);
        if (press != g_Presses.end()) {
            const bool isClick = IsOnTarget(*press, event.Position);
            EndPress(event.Finger, event.Position, isClick);
        }
        break;
    }
    case InputEvent::Kind::Scrolled: TurnWheel(event.Position, event.WheelSteps); break;
    default: break;
    }
}

void Pointers::Press(SceneObject& control, int finger)
{
    const Vec2 middle = control.Position();
    const ActivePress press{.State = {.Finger = finger, .Start = middle, .Position = middle}, .Target = control};
    g_Presses.push_back(press);
    CallTargets(control, [&](PointerTarget& target) { target.OnPointerDown(press.State); });
}

void Pointers::Release(int finger)
{
    constexpr bool IsClick = true;
    const auto press = FindPress(finger);
    if (press != g_Presses.end())
        EndPress(finger, press->State.Position, IsClick);
}

void Pointers::Tap(SceneObject& control, int finger)
{
    Press(control, finger);
    Release(finger);
}

bool Pointers::IsOutsideControls(int finger)
{
    const auto press = FindPress(finger);
    return press != g_Presses.end() && press->IsOutsideControls;
}

bool Pointers::IsKeySelectable(const SceneObject& control)
{
    bool isSelectable = false;
    control.Each<PointerTarget>([&](const PointerTarget& target) { isSelectable |= target.IsKeySelectable(); });
    return isSelectable;
}

Ref<SceneObject> Pointers::Hovered() { return g_Hovered; }

Ref<SceneObject> Pointers::TargetAt(const std::vector<VisibleControl>& controls, Vec2 screenPoint)
{
    const VisibleControl* hit = FindFrontmost(controls, screenPoint);
    return hit ? TargetOf(*hit) : nullptr;
}

void Pointers::UpdateHovered(const std::vector<VisibleControl>& controls)
{
    const auto mouse = Input::MousePosition();
    g_Hovered = mouse ? TargetAt(controls, *mouse) : nullptr;
}
