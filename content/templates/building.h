#pragma once

#include "engine/drawing/drawing.h"
#include "engine/scene/scene_object.h"

namespace Korvane {
/// Adds the components of a building that belongs to the players' side. Enemies attack it like a soldier. It takes damage like an
/// obstacle and has a health bar.
void BuildBuilding(SceneObject& building, const Drawing& drawing);
/// Shows the drawing `ruin` in the place of the building after the building has been destroyed.
void SetRuin(SceneObject& building, const Drawing& ruin);
}
