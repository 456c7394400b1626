#pragma once

#include "engine/core/math.h"

// Interfaces for what motion clips change on an object besides its pose.

/// Something with a color that motion clips can change: a drawing, a control.
class Tintable {
public:
    virtual ~Tintable() = default;
    /// `tint` multiplies the object's own color; white leaves it as it is.
    virtual void SetMotionTint(Color tint) = 0;
};

/// An object that clips move although other code sets its position, too. Controls are such objects: layouts place them.
class Movable {
public:
    virtual ~Movable() = default;
    /// Moves the object by this offset from the position that it has without the clip.
    virtual void SetMotionOffset(Vec2 offset) = 0;
};
