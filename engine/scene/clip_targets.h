#pragma once

#include "engine/core/math.h"

// What motion clips change on an object besides its pose.

/// A drawing, a label, a screen. The motion's tint multiplies its own.
class Tintable {
public:
    virtual ~Tintable() = default;
    virtual void SetMotionTint(Color tint) = 0;
};

/// What something else puts in its place while clips move it: a control, when the window changes.
class Movable {
public:
    virtual ~Movable() = default;
    /// Away from where it would be.
    virtual void SetMotionMove(Vec2 move) = 0;
};
