#pragma once

#include "engine/core/math.h"

#include <string_view>
#include <vector>

/// A line through points. Curves are approximated by short straight pieces.
struct Contour {
    std::vector<Vec2> Points;
    bool IsClosed = false;
};

/// All contours of one element of a drawing.
using Shape = std::vector<Contour>;

/// The largest distance between a curve and the straight pieces that approximate it, in drawing units (100 drawing units are 1 world unit).
/// With this value, curves still look smooth on a weapon that is three times as large as in battle.
inline constexpr float Flatness = 0.12f;

/// Reads the attribute `d` of an SVG path. Throws an `Error` if it isn't valid.
Shape ReadPath(std::string_view data);

Shape Ellipse(Vec2 center, Vec2 radii);
/// Returns a rectangle whose rounded corners have these radii, or sharp corners if a radius is 0. `corner` is the corner with the lowest
/// coordinates.
Shape Box(Vec2 corner, Vec2 size, Vec2 radii);

enum class Join : unsigned char { Miter, Round, Bevel };
enum class Cap : unsigned char { Butt, Round, Square };

/// Returns the outline of a thick line along the contours of a shape. The outline consists of pieces that overlap, so it must be filled
/// with the nonzero rule.
Shape Stroke(const Shape& shape, float width, Join join, Cap cap);
