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
    const float next = target + (offset + push) * decay;
    const bool wasBelow = current < target;
    const bool isAbove = next > target;
    const bool hasPassedTarget = current != target && wasBelow == isAbove;
    if (hasPassedTarget) {
        velocity = 0;
        return target;
    }
    return next;
}

Rect TransformedBounds(const Affine& map, const Rect& rect)
{
    const Vec2 half = rect.Size() * 0.5f;
    // Half the width and half the height of `rect` become two slanting lines. Together they reach from the center to a corner.
    const Vec2 reachOfHalfWidth{std::abs(map.a) * half.x, std::abs(map.b) * half.x};
    const Vec2 reachOfHalfHeight{std::abs(map.c) * half.y, std::abs(map.d) * half.y};
    const Vec2 halfOfBox = reachOfHalfWidth + reachOfHalfHeight;
    const Vec2 center = map * rect.Center();
    return {center - halfOfBox, center + halfOfBox};
}
