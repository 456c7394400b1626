#pragma once

#include "engine/input/input.h"
#include "engine/scene/scene_object.h"

struct VisibleControl;

/// A finger, the mouse button or a key that presses a control, from the press to the release.
struct Pointer {
    int Finger;       // number of the finger; `Input::Mouse` for the mouse, negative for a key
    Vec2 Start;       // on the screen
    Vec2 Position;    // on the screen
    /// Only for `OnPointerUp`: whether it was released over the control that it had pressed, without scrolling a list.
    bool IsClick = false;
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
    virtual bool UsesDrags() const { return false; }
    /// Whether the player can select the control with the arrow keys and press it with Return.
    virtual bool IsKeySelectable() const { return true; }
    /// Called when an arrow key is pressed while the control is selected. Returns whether the control has used the key. If not, another
    /// control is selected.
    virtual bool TryUseArrow(Vec2 direction) { return false; }
};

/// Passes touches, the mouse and keys on to the controls.
namespace Pointers {
/// Handles touches and the mouse wheel. At the position of a touch, the frontmost control that stops touches hides those behind it. It
/// gets the touch if it has a `PointerTarget`; otherwise its nearest parent with one gets it.
void Handle(const InputEvent& event);

/// Presses a control as if a finger touched its middle. Keys use this, with negative numbers for `finger`.
void Press(SceneObject& control, int finger);
/// Releases the control that this finger has pressed. This always counts as a click.
void Release(int finger);
/// Presses a control and releases it immediately.
void Tap(SceneObject& control, int finger);

/// Whether this finger or mouse button is down, and was put down where no control is.
bool IsOutsideControls(int finger);
/// Returns the control that would get a touch at this point, or an empty `Ref`.
Ref<SceneObject> TargetAt(const std::vector<VisibleControl>& controls, Vec2 screenPoint);
/// Whether the player can select this control with the arrow keys.
bool IsKeySelectable(const SceneObject& control);
/// Returns the control under the mouse, or an empty `Ref`.
Ref<SceneObject> Hovered();
void UpdateHovered(const std::vector<VisibleControl>& controls);
}
