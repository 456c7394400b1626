#pragma once

#include "engine/drawing/visible.h"
#include "engine/scene/scene_object.h"

namespace Korvane {
/// A child for each part of a drawing, named like it with a capital letter ("magazine" is "Magazine"), so that clips and
/// rules find what moves. What belongs to no part is "Body". A part turns about its point "PART-axis", if it has one: the
/// wheels, guns and rotors of vehicles do.
void AddParts(SceneObject& on, const std::string& drawing, DrawOrder order, int level = 0);
}
