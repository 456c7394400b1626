#pragma once

#include "engine/drawing/mesh.h"

#include <functional>
#include <string>
#include <string_view>

/// Cuts an SVG drawing into triangles. It may hold groups, transforms, paths and simple shapes with flat fills and
/// strokes; anything else is reported with its line and left out.
///
/// 100 drawing units are 1 world unit, and the origin is the drawing's pivot. Groups with an id right below the root are
/// parts; elements whose id begins with "point-" are named points and aren't drawn. With overflow="hidden" at the root
/// nothing reaches beyond the frame. An <image> shows another drawing, which `readOther` finds by its file; its `color`
/// falls on all of it but the part "lights". One with `repaint="#old #new #old #new"` takes over the other's parts and
/// points in other paints; a group named like one of its parts then takes that part's place.
Picture ReadSvg(std::string_view text, const std::function<void(int line, const std::string& problem)>& report,
                const std::function<Picture(const std::string& file)>& readOther = {});
