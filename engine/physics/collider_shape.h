#pragma once

#include "engine/core/math.h"

#include <array>
#include <optional>

/// A convex shape in the world: a circle (one point and a radius), a box under any turn, scale and mirroring (four
/// points, counter-clockwise), or the way of one of them from place to place.
struct ColliderShape {
    std::array<Vec2, 8> Points;
    int Count = 0;
    float Radius = 0;

    static ColliderShape Circle(const Affine& toWorld, Vec2 center, float radius);
    static ColliderShape Box(const Affine& toWorld, Vec2 center, Vec2 size);

    /// This shape and where it was before it moved by this much, with all between.
    ColliderShape SweptBy(Vec2 movement) const;
    Rect Bounds() const;
    bool Contains(Vec2 point) const;
    /// The distance at which a ray meets it, 0 if it starts inside. `direction` has unit length. Not for swept ones.
    std::optional<float> Ray(Vec2 from, Vec2 direction, float length) const;
    bool Touches(const ColliderShape& other) const;
};
