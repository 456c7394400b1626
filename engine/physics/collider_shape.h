#pragma once

#include "engine/core/math.h"

#include <array>
#include <optional>

/// A convex shape in world space: a circle (one point and a radius) or a box with any rotation, scale and mirroring (four points,
/// counterclockwise). It can also be swept: then it covers the whole way of a moving circle or box and has twice as many points.
struct ColliderShape {
    std::array<Vec2, 8> Points;
    int Count = 0;       // how many of `Points` are in use
    float Radius = 0;    // 0 for boxes

    static ColliderShape Circle(const Affine& toWorld, Vec2 center, float radius);
    static ColliderShape Box(const Affine& toWorld, Vec2 center, Vec2 size);

    /// Whether this is a circle that isn't swept.
    bool IsCircle() const { return Count == 1; }
    /// Returns the swept shape of a movement that has ended at this shape.
    ColliderShape SweptBy(Vec2 movement) const;
    Rect Bounds() const;
    /// Only for shapes that aren't swept.
    bool Contains(Vec2 point) const;
    /// Returns the distance at which a ray hits the shape: 0 if the ray starts inside, nothing if it misses. `direction` must have unit
    /// length. Only for shapes that aren't swept.
    std::optional<float> Ray(Vec2 from, Vec2 direction, float length) const;
    bool Touches(const ColliderShape& other) const;
};
