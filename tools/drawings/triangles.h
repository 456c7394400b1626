#pragma once

#include "tools/drawings/shape.h"

#include <vector>

/// Fills a shape with triangles, three points each. `evenOdd` leaves out what is wound around twice.
std::vector<Vec2> Triangulate(const Shape& shape, bool evenOdd);
