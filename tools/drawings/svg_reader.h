#pragma once

#include "engine/drawing/mesh.h"

#include <functional>
#include <string>
#include <string_view>

/// Converts an SVG drawing into triangles. The drawing may contain groups, transforms, paths and simple shapes, with fills and strokes of a
/// single color. Everything else is left out, and `report` is called with its line.
///
/// 100 drawing units are 1 world unit. The origin of the drawing becomes the origin of the object that shows it.
///
/// - A group with an id directly below the root is a part of the drawing with this name.
/// - An element whose id begins with "point-" isn't drawn. Its center is a named point of the drawing.
/// - With `overflow="hidden"` at the root, everything outside the frame is cut off.
/// - `<image href="FILE">` shows another drawing, which `readOther` reads. The attribute `color` multiplies all its colors except those
///   of its part "lights".
/// - `<image href="FILE" repaint="#old #new #old #new">` takes over the parts and points of another drawing and replaces colors. It must be
///   the first element. If a later group has the name of one of these parts, it replaces that part.
Picture ReadSvg(std::string_view text, const std::function<void(int line, const std::string& problem)>& report,
                const std::function<Picture(const std::string& file)>& readOther = {});
