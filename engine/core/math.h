#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

// Vectors, rotations, colors and rectangles. Angles are in degrees.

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
    constexpr Vec2 operator*(Vec2 o) const { return {x * o.x, y * o.y}; }
    constexpr Vec2& operator+=(Vec2 o) { return *this = *this + o; }
    constexpr Vec2& operator-=(Vec2 o) { return *this = *this - o; }
    constexpr bool operator==(const Vec2&) const = default;
    float Length() const { return std::sqrt(x * x + y * y); }
    constexpr float LengthSquared() const { return x * x + y * y; }
    /// Returns the vector with the length 1, or zero for a zero vector.
    Vec2 Normalized() const;
};

inline constexpr float Dot(Vec2 a, Vec2 b) { return a.x * b.x + a.y * b.y; }
inline constexpr float Cross(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; }
inline float Distance(Vec2 a, Vec2 b) { return (a - b).Length(); }
inline constexpr float Lerp(float a, float b, float t) { return a + (b - a) * t; }
inline constexpr Vec2 Lerp(Vec2 a, Vec2 b, float t) { return a + (b - a) * t; }

inline bool IsFinite(Vec2 v) { return std::isfinite(v.x) && std::isfinite(v.y); }

inline Vec2 Vec2::Normalized() const
{
    const float length = Length();
    return length > 1e-6f ? *this / length : Vec2{};
}

/// A rotation that can also mirror.
struct Turn {
    float Degrees = 0;          // counterclockwise
    bool IsMirrored = false;    // whether left and right are swapped before the rotation

    /// The rotation from {1, 0} to this direction.
    static Turn Towards(Vec2 direction) { return {std::atan2(direction.y, direction.x) * ToDegrees}; }

    /// Both rotations in one: first `o`, then this one.
    constexpr Turn operator*(Turn o) const { return {Degrees + (IsMirrored ? -o.Degrees : o.Degrees), IsMirrored != o.IsMirrored}; }
    Vec2 operator*(Vec2 v) const
    {
        const float sine = std::sin(Degrees * ToRadians), cosine = std::cos(Degrees * ToRadians);
        const float x = IsMirrored ? -v.x : v.x;
        return {cosine * x - sine * v.y, sine * x + cosine * v.y};
    }
    constexpr Turn Inverse() const { return {IsMirrored ? Degrees : -Degrees, IsMirrored}; }
    constexpr bool operator==(const Turn&) const = default;
};

/// Makes a figure face left. Figures are drawn facing right.
inline constexpr Turn Mirrored{0, true};

/// Rotates from `a` to `b` the shorter way round. The result always faces the side of `b`, even at `t` = 0. If `a` faces the other side, it
/// is mirrored first: a barrel that was raised by 30 degrees to the right is then raised by 30 degrees to the left.
Turn Lerp(Turn a, Turn b, float t);

struct Color {
    float r = 1;
    float g = 1;
    float b = 1;
    float a = 1;

    /// Returns the color of a number such as 0xRRGGBB.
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
    /// Transforms a direction: like `operator*`, but without the translation.
    constexpr Vec2 Direction(Vec2 v) const { return {a * v.x + c * v.y, b * v.x + d * v.y}; }
    /// Both maps in one: first `o`, then this one.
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
    constexpr bool Overlaps(const Rect& o) const { return Min.x <= o.Max.x && Max.x >= o.Min.x && Min.y <= o.Max.y && Max.y >= o.Min.y; }
    /// The smallest rectangle that contains both.
    constexpr Rect Union(const Rect& o) const
    {
        return {{std::min(Min.x, o.Min.x), std::min(Min.y, o.Min.y)}, {std::max(Max.x, o.Max.x), std::max(Max.y, o.Max.y)}};
    }
    /// The area that both cover. Its width or height is 0 if they don't overlap.
    constexpr Rect Intersection(const Rect& o) const
    {
        const Vec2 low{std::max(Min.x, o.Min.x), std::max(Min.y, o.Min.y)};
        return {low, {std::max(std::min(Max.x, o.Max.x), low.x), std::max(std::min(Max.y, o.Max.y), low.y)}};
    }
    constexpr bool operator==(const Rect&) const = default;
};

/// The bounding box of a rectangle after `map` has been applied to it.
Rect TransformedBounds(const Affine& map, const Rect& rect);

/// Moves `current` towards `target` like a critically damped spring, in about `smoothTime` seconds, and returns the new value.
/// The caller keeps `velocity` from one call to the next.
float SmoothDamp(float current, float target, float& velocity, float smoothTime, float deltaTime);
