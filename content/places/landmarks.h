#pragma once

#include "content/places/hour_sprite.h"
#include "engine/scene/scenes.h"

/// What stands only once in a place, so that one knows where one is: a lighthouse, a gate, the rooms of a tower.
namespace Landmarks {
constexpr int Level = 20;    // among the scenery; what lies lower is behind them

/// `hour` colours them as it does the rest of the place.
void Add(SceneBuilder& scene, std::string_view place, const Hour& hour);
/// Where the last one stands, in units from the level's left edge; 0 without any.
float Last(std::string_view place);
}
