#pragma once

#include "engine/drawing/drawing.h"
#include "engine/scene/scene_object.h"

namespace Korvane {
/// Adds the components of a building that belongs to the players' side. Enemies attack it as they attack soldiers. Its health
/// has the type `HealthType::Obstacle` and is shown by a bar.
void BuildBuilding(SceneObject& building, const Drawing& drawing);
/// Shows the drawing `ruin` in the place of the building after the building has been destroyed.
void SetRuin(SceneObject& building, const Drawing& ruin);
}
