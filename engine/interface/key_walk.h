#pragma once

#include "engine/scene/component.h"

class Canvas;
struct SeenControl;

/// Opens the controls below its object to players without a mouse: the arrow keys walk from one to the next, and Return
/// presses it. They reach what a finger could reach now, so a popup keeps them to itself.
class KeyWalk : public Component {
public:
    /// A new screen was opened: the next walk begins with its first choice, or else with the button that is chosen there, or its
    /// first control. What stands in a walk of its own within it, as the head of a page does, comes last then.
    void BeginHere();

    // For the interface.
    static void Advance();
    /// A ring around the chosen control, unless something lies over it.
    static void Draw(Canvas& canvas, const std::vector<SeenControl>& seen);

private:
    static void Go(Vec2 direction);
};

/// On the control that Return presses as long as the player hasn't walked to another, and on which the first arrow lands: the
/// next thing to do. Of several, the topmost.
class FirstChoice : public Component {};
