#include "engine/interface/pointer.h"

#include "engine/core/guard.h"
#include "engine/interface/input_field.h"
#include "engine/interface/scroll_view.h"
#include "engine/interface/seen.h"
#include "engine/interface/visual.h"

namespace {
constexpr float ScrollsFrom = 12;    // units that a finger may tremble before it drags the list

struct Hold {
    Pointer At;
    Ref<SceneObject> Target{};
    Ref<ScrollView> List{};    // the one to scroll
    bool IsScrolling = false;
    bool IsOutside = false;
};
std::vector<Hold> g_Holds;
Ref<SceneObject> g_Hovered;

template <class Call>
void Tell(const Ref<SceneObject>& target, Call call)
{
    if (!target || !target->IsActive())
        return;
    for (size_t i = 0; i < target->Components().size(); ++i) {    // who is told may add components
        Component& component = *target->Components()[i];
        auto* answering = component.As<PointerTarget>();
        if (answering && component.IsEnabled())
            Guarded(component.ClassName(), [&] { call(*answering); });
    }
}

bool Answers(const SceneObject& object)
{
    const auto& components = object.Components();
    return std::any_of(components.begin(), components.end(),
                       [](const auto& component) { return component->IsEnabled() && component->template As<PointerTarget>(); });
}

bool StopsTouches(const SceneObject& object)
{
    bool stops = Answers(object);
    object.Each<Visual>([&](const Visual& visual) { stops |= visual.StopsTouches(); });
    return stops;
}

const SeenControl* Topmost(const std::vector<SeenControl>& seen, Vec2 point)
{
    const auto found = std::find_if(seen.rbegin(), seen.rend(), [&](const SeenControl& control) {
        return control.BlocksTouches && control.Covers(point) && StopsTouches(control.Object());
    });
    return found == seen.rend() ? nullptr : &*found;
}

/// The object itself or the nearest above it that answers touches.
Ref<SceneObject> TargetOf(const SeenControl& control)
{
    SceneObject* object = control.IsInteractable ? &control.Object() : nullptr;
    while (object && !Answers(*object))
        object = object->Parent();
    return object;
}

std::vector<Hold>::iterator Find(int finger)
{
    return std::find_if(g_Holds.begin(), g_Holds.end(), [&](const Hold& hold) { return hold.At.Finger == finger; });
}

void Begin(int finger, Vec2 point)
{
    const auto seen = SeenControls();
    const SeenControl* hit = Topmost(seen, point);
    Hold hold{.At = {.Finger = finger, .Start = point, .Position = point}, .IsOutside = !hit};
    if (hit) {
        hold.Target = TargetOf(*hit);
        hold.List = hit->Object().GetInParents<ScrollView>();
    }
    InputField::TouchElsewhere(hold.Target);
    if (hold.List)
        hold.List->Catch();
    g_Holds.push_back(hold);
    Tell(hold.Target, [&](PointerTarget& target) { target.OnPointerDown(hold.At); });
}

bool KeepsDrags(const Ref<SceneObject>& object)
{
    bool keeps = false;
    Tell(object, [&](const PointerTarget& target) { keeps |= target.KeepsDrags(); });
    return keeps;
}

void Move(int finger, Vec2 point)
{
    const auto found = Find(finger);
    if (found == g_Holds.end())
        return;
    const Vec2 step = point - found->At.Position;
    found->At.Position = point;
    const Hold hold = *found;    // who is told may press and release others
    if (hold.IsScrolling) {
        if (hold.List)
            hold.List->Drag(step);
    } else if (hold.List && Distance(point, hold.At.Start) > ScrollsFrom && !KeepsDrags(hold.Target)) {
        found->IsScrolling = true;
        found->Target = nullptr;
        Tell(hold.Target, [&](PointerTarget& target) { target.OnPointerUp(hold.At); });
        if (hold.List)
            hold.List->Drag(point - hold.At.Start);
    } else {
        Tell(hold.Target, [&](PointerTarget& target) { target.OnPointerMove(hold.At); });
    }
}

void End(int finger, Vec2 point, bool isClick)
{
    const auto found = Find(finger);
    if (found == g_Holds.end())
        return;
    Hold hold = *found;
    g_Holds.erase(found);
    hold.At.Position = point;
    hold.At.IsClick = isClick;
    Tell(hold.Target, [&](PointerTarget& target) { target.OnPointerUp(hold.At); });
    if (hold.List)
        hold.List->LetGo();
}

bool IsOver(const Hold& hold, Vec2 point)
{
    const auto seen = SeenControls();
    const SeenControl* hit = Topmost(seen, point);
    return hit && hold.Target && TargetOf(*hit) == hold.Target;
}
}

void Pointers::Handle(const InputEvent& event)
{
    switch (event.What) {
    case InputEvent::Kind::TouchBegan: Begin(event.Finger, event.Position); break;
    case InputEvent::Kind::TouchMoved: Move(event.Finger, event.Position); break;
    case InputEvent::Kind::TouchEnded: {
        const auto hold = Find(event.Finger);
        if (hold != g_Holds.end())
            End(event.Finger, event.Position, IsOver(*hold, event.Position));
        break;
    }
    case InputEvent::Kind::Scrolled: {
        const auto seen = SeenControls();
        const SeenControl* hit = Topmost(seen, event.Position);
        if (const auto list = hit ? hit->Object().GetInParents<ScrollView>() : nullptr)
            list->Turn(event.Steps);
        break;
    }
    default: break;
    }
}

void Pointers::Press(SceneObject& control, int finger)
{
    const Vec2 middle = control.Position();
    const Hold hold{.At = {.Finger = finger, .Start = middle, .Position = middle}, .Target = control};
    g_Holds.push_back(hold);
    Tell(control, [&](PointerTarget& target) { target.OnPointerDown(hold.At); });
}

void Pointers::Release(int finger)
{
    const auto hold = Find(finger);
    if (hold != g_Holds.end())
        End(finger, hold->At.Position, true);
}

bool Pointers::IsOutside(int finger)
{
    const auto hold = Find(finger);
    return hold != g_Holds.end() && hold->IsOutside;
}

Ref<SceneObject> Pointers::Hovered() { return g_Hovered; }

Ref<SceneObject> Pointers::TargetAt(const std::vector<SeenControl>& seen, Vec2 point)
{
    const SeenControl* hit = Topmost(seen, point);
    return hit ? TargetOf(*hit) : nullptr;
}

void Pointers::UpdateHovered(const std::vector<SeenControl>& seen)
{
    const auto mouse = Input::MousePosition();
    g_Hovered = mouse ? TargetAt(seen, *mouse) : nullptr;
}
