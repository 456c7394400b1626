#pragma once

#include "engine/input/input.h"
#include "engine/scene/scene_object.h"

struct SeenControl;

/// A finger or the mouse that came down on a control, until it is lifted.
struct Pointer {
    int Finger;
    Vec2 Start;
    Vec2 Position;
    bool IsClick = false;    // lifted over the control on which it came down, and nothing was scrolled
};

/// A component that answers touches on its object, or on a child that doesn't answer them itself. A press always ends
/// with `OnPointerUp`, unless the object is switched off before.
class PointerTarget {
public:
    virtual ~PointerTarget() = default;
    virtual void OnPointerDown(const Pointer& pointer) {}
    virtual void OnPointerMove(const Pointer& pointer) {}
    virtual void OnPointerUp(const Pointer& pointer) {}
    /// Drags are its own, even if it lies in a list that could be scrolled.
    virtual bool KeepsDrags() const { return false; }
    /// Whether players without a mouse can choose it with the arrow keys, to press it with Return.
    virtual bool TakesKeys() const { return true; }
    /// An arrow key while it is chosen; true if that means something to it.
    virtual bool UseArrow(Vec2 direction) { return false; }
};

/// Which finger presses which control.
namespace Pointers {
/// The topmost control takes the touch; one that doesn't answer it blocks it.
void Handle(const InputEvent& event);

/// Presses a control as a finger on its middle would, for keys. Fingers of keys are negative.
void Press(SceneObject& control, int finger);
void Release(int finger);

/// Whether the finger came down where no control is.
bool IsOutside(int finger);
/// The control that would answer a click at this point.
Ref<SceneObject> TargetAt(const std::vector<SeenControl>& seen, Vec2 point);
/// The one under the mouse.
Ref<SceneObject> Hovered();
void UpdateHovered(const std::vector<SeenControl>& seen);
}
