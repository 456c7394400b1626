#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

// Vectors, turns and colours. Angles that people write are degrees; everything is single precision.

inline constexpr float Pi = 3.14159265f;
inline constexpr float ToRadians = Pi / 180.0f;
inline constexpr float ToDegrees = 180.0f / Pi;

struct Vec2 {
    float x = 0;
    float y = 0;

    constexpr Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
    constexpr Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
    constexpr Vec2 operator-() const { return {-x, -y}; }
    constexpr Vec2 operator*(float s) const { return {x * s, y * s}; }
    constexpr Vec2 operator/(float s) const { return {x / s, y / s}; }
    constexpr Vec2& operator+=(Vec2 o) { return *this = *this + o; }
    constexpr Vec2& operator-=(Vec2 o) { return *this = *this - o; }
    constexpr bool operator==(const Vec2&) const = default;
    float Length() const { return std::sqrt(x * x + y * y); }
    constexpr float LengthSquared() const { return x * x + y * y; }
    /// Unit length, or zero for a zero vector.
    Vec2 Normalized() const;
};

struct Vec3 {
    float x = 0;
    float y = 0;
    float z = 0;

    constexpr Vec3() = default;
    constexpr Vec3(float x_, float y_, float z_ = 0) : x(x_), y(y_), z(z_) {}
    constexpr Vec3(Vec2 v, float z_ = 0) : x(v.x), y(v.y), z(z_) {}
    constexpr Vec2 xy() const { return {x, y}; }
    constexpr Vec3 operator+(Vec3 o) const { return {x + o.x, y + o.y, z + o.z}; }
    constexpr Vec3 operator-(Vec3 o) const { return {x - o.x, y - o.y, z - o.z}; }
    constexpr Vec3 operator-() const { return {-x, -y, -z}; }
    constexpr Vec3 operator*(float s) const { return {x * s, y * s, z * s}; }
    constexpr Vec3 operator*(Vec3 o) const { return {x * o.x, y * o.y, z * o.z}; }
    constexpr Vec3 operator/(float s) const { return {x / s, y / s, z / s}; }
    constexpr Vec3& operator+=(Vec3 o) { return *this = *this + o; }
    constexpr bool operator==(const Vec3&) const = default;
    float Length() const { return std::sqrt(x * x + y * y + z * z); }
};

inline constexpr float Dot(Vec2 a, Vec2 b) { return a.x * b.x + a.y * b.y; }
inline constexpr float Cross(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; }
inline float Distance(Vec2 a, Vec2 b) { return (a - b).Length(); }
inline float Distance(Vec3 a, Vec3 b) { return (a - b).Length(); }
inline constexpr float Lerp(float a, float b, float t) { return a + (b - a) * t; }
inline constexpr Vec2 Lerp(Vec2 a, Vec2 b, float t) { return a + (b - a) * t; }
inline constexpr Vec3 Lerp(Vec3 a, Vec3 b, float t) { return a + (b - a) * t; }

inline bool IsFinite(Vec2 v) { return std::isfinite(v.x) && std::isfinite(v.y); }

inline Vec2 Vec2::Normalized() const
{
    const float length = Length();
    return length > 1e-6f ? *this / length : Vec2{};
}

/// A turn in space. Facing left is a turn by 180 degrees about the vertical axis.
struct Quat {
    float x = 0;
    float y = 0;
    float z = 0;
    float w = 1;

    /// Degrees; turned about z first, then x, then y.
    static Quat Euler(float x, float y, float z);
    static Quat Euler(Vec3 degrees) { return Euler(degrees.x, degrees.y, degrees.z); }
    /// The turn in the plane of the game.
    static Quat Turn(float degrees)
    {
        const float half = degrees * ToRadians * 0.5f;
        return {0, 0, std::sin(half), std::cos(half)};
    }
    Vec3 ToEuler() const;

    constexpr Quat operator*(const Quat& o) const
    {
        return {w * o.x + x * o.w + y * o.z - z * o.y, w * o.y - x * o.z + y * o.w + z * o.x,
                w * o.z + x * o.y - y * o.x + z * o.w, w * o.w - x * o.x - y * o.y - z * o.z};
    }
    constexpr Vec3 operator*(Vec3 v) const
    {
        const Vec3 q{x, y, z};
        const Vec3 t = Vec3{q.y * v.z - q.z * v.y, q.z * v.x - q.x * v.z, q.x * v.y - q.y * v.x} * 2;
        return v + t * w + Vec3{q.y * t.z - q.z * t.y, q.z * t.x - q.x * t.z, q.x * t.y - q.y * t.x};
    }
    constexpr bool operator==(const Quat&) const = default;
    constexpr Quat Inverse() const { return {-x, -y, -z, w}; }
};

Quat Slerp(const Quat& a, const Quat& b, float t);

struct Color {
    float r = 1;
    float g = 1;
    float b = 1;
    float a = 1;

    /// 0xRRGGBB
    static constexpr Color Hex(uint32_t rgb, float alpha = 1)
    {
        return {((rgb >> 16) & 255) / 255.0f, ((rgb >> 8) & 255) / 255.0f, (rgb & 255) / 255.0f, alpha};
    }
    constexpr Color operator*(Color o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    constexpr bool operator==(const Color&) const = default;
};

inline constexpr Color Lerp(Color a, Color b, float t)
{
    return {Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)};
}

/// An affine map of the plane: x' = a x + c y + tx, y' = b x + d y + ty.
struct Affine {
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    constexpr Vec2 operator*(Vec2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    /// The map without its shift, for directions.
    constexpr Vec2 Direction(Vec2 v) const { return {a * v.x + c * v.y, b * v.x + d * v.y}; }
    constexpr Affine operator*(const Affine& o) const
    {
        const Vec2 x = Direction({o.a, o.b});
        const Vec2 y = Direction({o.c, o.d});
        const Vec2 t = *this * Vec2{o.tx, o.ty};
        return {x.x, x.y, y.x, y.y, t.x, t.y};
    }
};

struct Rect {
    Vec2 Min;
    Vec2 Max;

    constexpr Vec2 Size() const { return Max - Min; }
    constexpr Vec2 Center() const { return (Min + Max) * 0.5f; }
    constexpr bool Contains(Vec2 p) const { return p.x >= Min.x && p.x <= Max.x && p.y >= Min.y && p.y <= Max.y; }
    constexpr bool Overlaps(const Rect& o) const
    {
        return Min.x <= o.Max.x && Max.x >= o.Min.x && Min.y <= o.Max.y && Max.y >= o.Min.y;
    }
    constexpr bool operator==(const Rect&) const = default;
};

/// Moves towards a target like a critically damped spring; `velocity` is kept by the caller.
float SmoothDamp(float current, float target, float& velocity, float smoothTime, float deltaTime);
