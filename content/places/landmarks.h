#pragma once

#include "engine/scene/scenes.h"

/// What stands only once in a place, so that one knows where one is: a lighthouse, a gate, the rooms of a tower.
namespace Landmarks {
/// `hour` colours them as it does the rest of the place.
void Add(SceneBuilder& scene, std::string_view place, Color hour);
/// Where the last one stands, in units from the level's left edge; 0 without any.
float Last(std::string_view place);
}
