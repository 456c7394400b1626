#pragma once

#include "engine/drawing/drawing.h"
#include "engine/scene/scene_object.h"

namespace Korvane {
/// Makes an object a building of the players': it is shot at like a soldier and falls like an obstacle.
void BuildBuilding(SceneObject& building, const Drawing& drawing);
/// Once it has fallen, this stands in its place.
void LeaveRuin(SceneObject& building, const Drawing& ruin);
}
