#pragma once

#include "engine/drawing/drawing.h"
#include "engine/scene/scene_object.h"

/// Makes an object a building of the players': it is shot at like a soldier and falls like an obstacle.
void BuildBuilding(SceneObject& building, const Drawing& drawing);
