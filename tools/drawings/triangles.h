#pragma once

#include "engine/drawing/mesh.h"
#include "tools/drawings/shape.h"

#include <vector>

/// Fills a shape with triangles, three points each. `evenOdd` leaves out what is wound around twice.
std::vector<Vec2> Triangulate(const Shape& shape, bool evenOdd);

/// What of the triangles lies inside the frame.
Mesh Cut(const Mesh& mesh, const Rect& frame);
