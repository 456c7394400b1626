#include "engine/core/math.h"

Quat Quat::Euler(float x, float y, float z)
{
    const float hx = x * ToRadians * 0.5f, hy = y * ToRadians * 0.5f, hz = z * ToRadians * 0.5f;
    const Quat qx{std::sin(hx), 0, 0, std::cos(hx)};
    const Quat qy{0, std::sin(hy), 0, std::cos(hy)};
    const Quat qz{0, 0, std::sin(hz), std::cos(hz)};
    return qy * qx * qz;
}

Vec3 Quat::ToEuler() const
{
    const float sinX = 2 * (w * x - y * z);
    Vec3 angles;
    if (std::abs(sinX) > 0.99999f) {    // looking straight up or down: z and y turn about the same axis
        angles = {std::copysign(90.0f, sinX), 2 * std::atan2(y, w) * ToDegrees, 0};
    } else {
        angles = {std::asin(sinX) * ToDegrees, std::atan2(2 * (w * y + x * z), 1 - 2 * (x * x + y * y)) * ToDegrees,
                  std::atan2(2 * (w * z + x * y), 1 - 2 * (x * x + z * z)) * ToDegrees};
    }
    const auto positive = [](float degrees) { return degrees < -0.0001f ? degrees + 360 : std::max(degrees, 0.0f); };
    return {positive(angles.x), positive(angles.y), positive(angles.z)};
}

Quat Slerp(const Quat& a, const Quat& b, float t)
{
    float cosine = a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
    const float sign = cosine < 0 ? -1.0f : 1.0f;    // the shorter way round
    cosine *= sign;
    float fromA = 1 - t, fromB = t;
    if (cosine < 0.9995f) {
        const float angle = std::acos(cosine);
        fromA = std::sin(fromA * angle) / std::sin(angle);
        fromB = std::sin(fromB * angle) / std::sin(angle);
    }
    fromB *= sign;
    const Quat q{a.x * fromA + b.x * fromB, a.y * fromA + b.y * fromB, a.z * fromA + b.z * fromB,
                 a.w * fromA + b.w * fromB};
    const float length = std::sqrt(q.x * q.x + q.y * q.y + q.z * q.z + q.w * q.w);
    return {q.x / length, q.y / length, q.z / length, q.w / length};
}

float SmoothDamp(float current, float target, float& velocity, float smoothTime, float deltaTime)
{
    if (deltaTime <= 0)
        return current;
    smoothTime = std::max(smoothTime, 0.0001f);
    const float omega = 2 / smoothTime;
    const float x = omega * deltaTime;
    const float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
    const float change = current - target;
    const float push = (velocity + omega * change) * deltaTime;
    velocity = (velocity - omega * push) * decay;
    const float next = target + (change + push) * decay;
    const bool overshot = (target > current) == (next > target);
    if (overshot && target != current) {
        velocity = 0;
        return target;
    }
    return next;
}
