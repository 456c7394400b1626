#pragma once

#include "engine/core/math.h"

#include <string_view>
#include <vector>

/// Closed or open lines of points: a path whose curves are cut into short straight pieces.
struct Contour {
    std::vector<Vec2> Points;
    bool IsClosed = false;
};
using Shape = std::vector<Contour>;

/// How far a straight piece may lie off its curve, in drawing units. A hundredth of a world unit is 1; this shows no
/// corners on a weapon three times as large as in battle.
inline constexpr float Flatness = 0.12f;

/// The `d` of an SVG path; a mistake in it is an error.
Shape ReadPath(std::string_view data);

Shape Ellipse(Vec2 center, Vec2 radii);
/// With round corners of these radii.
Shape Box(Vec2 corner, Vec2 size, Vec2 radii);

enum class Join : unsigned char { Miter, Round, Bevel };
enum class Cap : unsigned char { Butt, Round, Square };

/// The outline of a line drawn along the shape. Its pieces overlap: fill what winds around at least once.
Shape Stroke(const Shape& along, float width, Join join, Cap cap);
