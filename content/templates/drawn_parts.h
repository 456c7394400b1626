#pragma once

#include "engine/drawing/visible.h"
#include "engine/scene/scene_object.h"

/// A child for each part of a drawing, named like it with a capital letter ("magazine" is "Magazine"), so that clips and
/// rules find what moves. What belongs to no part is "Body".
void AddParts(SceneObject& on, const std::string& drawing, DrawOrder order, int level = 0);
