#pragma once

#include "engine/drawing/mesh.h"
#include "tools/drawings/shape.h"

#include <vector>

/// The two rules of SVG that say which parts of a shape are inside it, if its contours overlap.
enum class FillRule : unsigned char { NonZero, EvenOdd };

/// Fills a shape with triangles. Returns three points for each triangle.
std::vector<Vec2> Triangulate(const Shape& shape, FillRule rule);

Mesh Crop(const Mesh& mesh, const Rect& frame);
