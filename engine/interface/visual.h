#pragma once

#include "engine/core/math.h"

class Canvas;

/// A component that shows something in its control's area.
class Visual {
public:
    virtual ~Visual() = default;
    /// Before all on its object is drawn. A control that nobody sees costs nothing.
    virtual void Refresh() {}
    /// `area` lies around the middle of the control; `tint` is what all above it do to its colours.
    virtual void Draw(Canvas& canvas, Rect area, Color tint) const {}
    /// Whether a touch ends here, or goes through to what lies behind.
    virtual bool StopsTouches() const { return false; }
};
