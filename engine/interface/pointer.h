#pragma once

#include "engine/input/input.h"
#include "engine/scene/scene_object.h"

struct VisibleControl;

/// A finger or the mouse, from the moment when it presses a control until it is lifted.
struct Pointer {
    int Finger;              // `Input::Mouse` is the mouse; keys that press controls have negative numbers
    Vec2 Start;              // on the screen
    Vec2 Position;           // on the screen
    bool IsClick = false;    // only in `OnPointerUp`: it was lifted over the control that it has pressed, and has scrolled no list
};

/// A component that reacts to touches on its object, and on children that have no `PointerTarget` of their own. After `OnPointerDown`,
/// `OnPointerUp` always follows, unless the object is deactivated before.
class PointerTarget {
public:
    virtual ~PointerTarget() = default;
    virtual void OnPointerDown(const Pointer& pointer) {}
    virtual void OnPointerMove(const Pointer& pointer) {}
    virtual void OnPointerUp(const Pointer& pointer) {}
    /// Whether movements of the finger on this control are meant for the control. Otherwise they scroll the list in which it lies.
    virtual bool KeepsDrags() const { return false; }
    /// Whether the player can select the control with the arrow keys and press it with Return.
    virtual bool IsKeySelectable() const { return true; }
    /// Called when an arrow key is pressed while the control is selected. Returns whether the control has used the key. If not, another
    /// control is selected.
    virtual bool TryUseArrow(Vec2 direction) { return false; }
};

/// Passes touches, the mouse and keys on to the controls.
namespace Pointers {
/// Handles touches and the mouse wheel. A touch goes to the topmost control at its position. If that control doesn't react to touches,
/// no other control gets the touch.
void Handle(const InputEvent& event);

/// Presses a control as if a finger touched its middle. Keys use this, with negative numbers for `finger`.
void Press(SceneObject& control, int finger);
void Release(int finger);

/// Whether there was no control where the finger was put down.
bool IsOutsideControls(int finger);
/// Returns the control that would get a touch at this point, or an empty `Ref`.
Ref<SceneObject> TargetAt(const std::vector<VisibleControl>& controls, Vec2 screenPoint);
/// Returns the control under the mouse, or an empty `Ref`.
Ref<SceneObject> Hovered();
void UpdateHovered(const std::vector<VisibleControl>& controls);
}
