#pragma once

#include "engine/drawing/visible.h"
#include "engine/scene/scene_object.h"

namespace Korvane {
/// Adds a child object for each part of a drawing, so that motion clips and game code can move the parts. The child has the name of the
/// part with a capital letter: the part "magazine" becomes the child "Magazine". Everything that belongs to no part becomes the child
/// "Body". If the drawing has a point "PART-axis", the part rotates around that point, as wheels and guns do. `level` is the
/// drawing level of all parts: a higher one covers a lower one.
void AddParts(SceneObject& parent, const std::string& drawing, DrawOrder order, int level = 0);
}
