#pragma once

#include "engine/core/math.h"

class Canvas;

/// A component that shows something in its control's area.
class ControlVisual {
public:
    virtual ~ControlVisual() = default;
    /// Called in each frame in which the control is visible, before its object is drawn.
    virtual void Refresh() {}
    /// `area` is relative to the middle of the control. All colors must be multiplied by `tint`.
    virtual void Draw(Canvas& canvas, Rect area, Color tint) const {}
    /// Whether touches end at this control. If not, the controls behind it get them.
    virtual bool StopsTouches() const { return false; }
};
