#include "engine/core/math.h"

Turn Lerp(Turn a, Turn b, float t)
{
    const float from = a.IsMirrored == b.IsMirrored ? a.Degrees : -a.Degrees;    // the angle of `a`, mirrored to the side that `b` faces
    const float shorterWay = std::remainder(b.Degrees - from, 360.0f);
    return {from + shorterWay * t, b.IsMirrored};
}

/// Moves `current` towards `target` like a critically damped spring, in about `smoothTime` seconds, and returns the new value. Updates
/// `velocity` for the next call.
float SmoothDamp(float current, float target, float& velocity, float smoothTime, float deltaTime)
{
    if (deltaTime <= 0)
        return current;
    smoothTime = std::max(smoothTime, 0.0001f);
    const float omega = 2 / smoothTime;
    const float x = omega * deltaTime;
    const float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);    // nearly exp(-x)
    const float offset = current - target;
    const float push = (velocity + omega * offset) * deltaTime;
    velocity = (velocity - omega * push) * decay;
    const float next = target + (offset + push) * decay;    // the exact formula has exp(-x) instead of `decay`
    const bool risesTooFar = current < target && next > target;
    const bool fallsTooFar = current > target && next <= target;
    if (risesTooFar || fallsTooFar) {
        velocity = 0;
        return target;
    }
    return next;
}

Rect TransformedBounds(const Affine& map, const Rect& rect)
{
    const Vec2 half = rect.Size() * 0.5f;
    // How far the two sides of the transformed rectangle reach from its center, horizontally and vertically.
    const Vec2 reachOfWidth{std::abs(map.a) * half.x, std::abs(map.b) * half.x};
    const Vec2 reachOfHeight{std::abs(map.c) * half.y, std::abs(map.d) * half.y};
    const Vec2 halfOfBox = reachOfWidth + reachOfHeight;
    const Vec2 center = map * rect.Center();
    return {center - halfOfBox, center + halfOfBox};
}
