#include "engine/physics/collider_shape.h"

#include <box2d/b2_distance.h>

#include <algorithm>
#include <span>
#include <utility>

ColliderShape ColliderShape::Circle(const Affine& toWorld, Vec2 center, float radius)
{
    // The shape stays a circle if x and y are scaled differently: the larger scale counts.
    const float scale = std::sqrt(std::max(toWorld.Direction({1, 0}).LengthSquared(), toWorld.Direction({0, 1}).LengthSquared()));
    return {.Points = {toWorld * center}, .Count = 1, .Radius = radius * scale};
}

/// Returns the world shape of a box on an object. `center` and `size` are in the object's space.
ColliderShape ColliderShape::Box(const Affine& toWorld, Vec2 center, Vec2 size)
{
    const Vec2 middle = toWorld * center;
    const Vec2 halfWidth = toWorld.Direction({size.x * 0.5f, 0});
    const Vec2 halfHeight = toWorld.Direction({0, size.y * 0.5f});
    ColliderShape box{.Points = {middle - halfWidth - halfHeight, middle + halfWidth - halfHeight, middle + halfWidth + halfHeight,
                                 middle - halfWidth + halfHeight},
                      .Count = 4};
    // The points must be in counterclockwise order. On a mirrored object, these are in clockwise order.
    if (Cross(halfWidth, halfHeight) < 0) {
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
    if (IsCircle())
        return (point - Points[0]).LengthSquared() <= Radius * Radius;
    if (!Bounds().Contains(point))    // a box without height has no inside: all points on its line would pass the test below
        return false;
    // The points are in counterclockwise order, so the inside of the box is on the left of each edge.
    for (size_t i = 0; i < 4; ++i) {
        const bool isOutsideOfEdge = Cross(Points[(i + 1) % 4] - Points[i], point - Points[i]) < 0;
        if (isOutsideOfEdge)
            return false;
    }
    return true;
}

/// Returns the distance at which a ray that starts outside the circle hits it, or nothing.
static std::optional<float> HitCircle(Vec2 center, float radius, Vec2 from, Vec2 direction, float length)
{
    const Vec2 toCenter = center - from;
    const float along = Dot(toCenter, direction);      // from the start to the point of the ray that is nearest to the center
    const float aside = Cross(direction, toCenter);    // from that point to the center
    const float halfChordSquared = radius * radius - aside * aside;
    const bool misses = halfChordSquared < 0;
    const bool isBehind = along < 0;
    if (misses || isBehind)
        return std::nullopt;
    const float distance = along - std::sqrt(halfChordSquared);
    return distance <= length ? std::optional(distance) : std::nullopt;
}

/// Returns the distance at which a ray that starts outside the box hits it, or nothing.
static std::optional<float> HitBox(std::span<const Vec2, 4> corners, Vec2 from, Vec2 direction, float length)
{
    // The ray is inside the box between these two distances. Each edge of the box can bring them closer together.
    float entry = -INFINITY;
    float exit = length;
    for (size_t i = 0; i < 4; ++i) {
        const Vec2 edge = corners[(i + 1) % 4] - corners[i];
        const float depth = Cross(edge, from - corners[i]);    // how far inside this edge the ray starts; negative if outside
        const float depthChange = Cross(edge, direction);      // per unit of the ray
        if (depthChange == 0) {                                // the ray is parallel to the edge
            if (depth < 0)
                return std::nullopt;
        } else if (depthChange > 0) {
            entry = std::max(entry, -depth / depthChange);
        } else {
            exit = std::min(exit, -depth / depthChange);
        }
    }
    const bool isAhead = entry >= 0;    // otherwise, the box is behind the start of the ray or around it
    return isAhead && entry <= exit ? std::optional(entry) : std::nullopt;
}

/// Returns the distance from the ray's start to the point where the ray enters the shape: 0 if it starts inside, nothing if it misses the
/// shape or ends before it.
std::optional<float> ColliderShape::Ray(Vec2 from, Vec2 direction, float length) const
{
    if (Contains(from))
        return 0.0f;
    return IsCircle() ? HitCircle(Points[0], Radius, from, direction, length)
                      : HitBox(std::span(Points).first<4>(), from, direction, length);
}

/// Whether the shapes overlap or touch. Box2D computes their distance.
bool ColliderShape::Touches(const ColliderShape& other) const
{
    constexpr float RoundingError = 0.0001f;    // units; the computed distance of shapes that touch can be this large
    // Coordinates are relative to the first point, because floats are less precise far from the origin.
    const auto copyPoints = [origin = Points[0]](const ColliderShape& from, b2Vec2* to) {
        for (size_t i = 0; i < static_cast<size_t>(from.Count); ++i)
            to[i].Set(from.Points[i].x - origin.x, from.Points[i].y - origin.y);
    };
    b2Vec2 points[8];
    b2Vec2 otherPoints[8];
    copyPoints(*this, points);
    copyPoints(other, otherPoints);
    b2DistanceInput input;
    input.proxyA.Set(points, Count, Radius);
    input.proxyB.Set(otherPoints, other.Count, other.Radius);
    input.transformA.SetIdentity();
    input.transformB.SetIdentity();
    input.useRadii = true;
    b2SimplexCache cache;
    cache.count = 0;    // no results of an earlier call to start from
    b2DistanceOutput output;
    b2Distance(&output, &cache, &input);
    return output.distance <= RoundingError;
}
