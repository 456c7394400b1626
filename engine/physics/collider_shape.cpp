#include "engine/physics/collider_shape.h"

#include <box2d/b2_distance.h>

#include <algorithm>
#include <utility>

ColliderShape ColliderShape::Circle(const Affine& toWorld, Vec2 center, float radius)
{
    const float scale = std::sqrt(std::max(toWorld.Direction({1, 0}).LengthSquared(), toWorld.Direction({0, 1}).LengthSquared()));
    return {{toWorld * center}, 1, radius * scale};
}

ColliderShape ColliderShape::Box(const Affine& toWorld, Vec2 center, Vec2 size)
{
    const Vec2 middle = toWorld * center;
    const Vec2 x = toWorld.Direction({size.x * 0.5f, 0});
    const Vec2 y = toWorld.Direction({0, size.y * 0.5f});
    ColliderShape box{{middle - x - y, middle + x - y, middle + x + y, middle - x + y}, 4, 0};
    if (Cross(x, y) < 0) {    // a mirrored box turns the other way round
        std::swap(box.Points[0], box.Points[1]);
        std::swap(box.Points[2], box.Points[3]);
    }
    return box;
}

ColliderShape ColliderShape::SweptBy(Vec2 movement) const
{
    ColliderShape swept = *this;
    for (int i = 0; i < Count; ++i)
        swept.Points[static_cast<size_t>(Count + i)] = Points[static_cast<size_t>(i)] - movement;
    swept.Count = 2 * Count;
    return swept;
}

Rect ColliderShape::Bounds() const
{
    Rect bounds{Points[0], Points[0]};
    for (int i = 1; i < Count; ++i) {
        const Vec2 point = Points[static_cast<size_t>(i)];
        bounds.Min = {std::min(bounds.Min.x, point.x), std::min(bounds.Min.y, point.y)};
        bounds.Max = {std::max(bounds.Max.x, point.x), std::max(bounds.Max.y, point.y)};
    }
    const Vec2 radius{Radius, Radius};
    return {bounds.Min - radius, bounds.Max + radius};
}

bool ColliderShape::Contains(Vec2 point) const
{
    if (Count == 1)
        return (point - Points[0]).LengthSquared() <= Radius * Radius;
    if (Points[0] == Points[2])
        return point == Points[0];    // it has no sides to be inside of
    for (size_t i = 0; i < 4; ++i) {
        if (Cross(Points[(i + 1) % 4] - Points[i], point - Points[i]) < 0)
            return false;
    }
    return true;
}

std::optional<float> ColliderShape::Ray(Vec2 from, Vec2 direction, float length) const
{
    if (Contains(from))
        return 0.0f;
    if (Count == 1) {
        const Vec2 toCenter = Points[0] - from;
        const float along = Dot(toCenter, direction);
        const float aside = Cross(direction, toCenter);
        const float halfChord = Radius * Radius - aside * aside;
        if (halfChord < 0 || along < 0)
            return std::nullopt;
        const float distance = along - std::sqrt(halfChord);
        return distance <= length ? std::optional(distance) : std::nullopt;
    }
    // The part of the ray on the inner side of every edge.
    float enters = -1, leaves = length;
    for (size_t i = 0; i < 4; ++i) {
        const Vec2 edge = Points[(i + 1) % 4] - Points[i];
        const float depth = Cross(edge, from - Points[i]);    // negative outside
        const float deeper = Cross(edge, direction);          // per unit of the ray
        if (deeper == 0) {
            if (depth < 0)
                return std::nullopt;
        } else if (deeper > 0) {
            enters = std::max(enters, -depth / deeper);
        } else {
            leaves = std::min(leaves, -depth / deeper);
        }
    }
    return enters >= 0 && enters <= leaves ? std::optional(enters) : std::nullopt;
}

bool ColliderShape::Touches(const ColliderShape& other) const
{
    constexpr float rounding = 0.0001f;                                                // units: two that overlap may come out a hair apart
    const auto copy = [origin = Points[0]](const ColliderShape& from, b2Vec2* to) {    // far from the origin numbers are coarse
        for (size_t i = 0; i < static_cast<size_t>(from.Count); ++i)
            to[i].Set(from.Points[i].x - origin.x, from.Points[i].y - origin.y);
    };
    b2Vec2 mine[8], others[8];
    copy(*this, mine);
    copy(other, others);
    b2DistanceInput input;
    input.proxyA.Set(mine, Count, Radius);
    input.proxyB.Set(others, other.Count, other.Radius);
    input.transformA.SetIdentity();
    input.transformB.SetIdentity();
    input.useRadii = true;
    b2SimplexCache cache;
    cache.count = 0;
    b2DistanceOutput output;
    b2Distance(&output, &cache, &input);
    return output.distance <= rounding;
}
