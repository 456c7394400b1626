#pragma once

#include "engine/scene/component.h"

class Canvas;
struct VisibleControl;

/// Lets the player use the controls below its object with the keyboard: the arrow keys select a control, and Return presses it. Only
/// controls that a finger could touch can be selected: while a popup covers the screen, only those in the popup.
class KeyNavigation : public Component {
public:
    /// Clears the selection. Call it when the screen with this component opens. The next arrow key selects the first of these that exists:
    /// 1. the control that has a `DefaultControl` component;
    /// 2. the current button of this screen (`Button::m_IsChosen`);
    /// 3. another control of this screen;
    /// 4. a control in a part of this screen with a `KeyNavigation` of its own, for example in the head of the page.
    void ClearSelection();

    // Called by the interface.

    /// Handles the arrow keys and Return.
    static void Advance();
    /// Draws a frame around the selected control, unless another control covers it.
    static void Draw(Canvas& canvas, const std::vector<VisibleControl>& controls);

private:
    /// Selects the next control in this direction, or scrolls.
    static void HandleArrow(Vec2 direction);
};

/// Marks the default control of a screen: while no control is selected, Return presses it, and an arrow key selects it. If there are
/// several, the frontmost one counts.
class DefaultControl : public Component {};
