#pragma once

#include "content/places/hour_sprite.h"
#include "engine/scene/scenes.h"

namespace Korvane {
/// What stands only once in a place, so that one knows where one is: a lighthouse, a gate, the rooms of a tower.
namespace Landmarks {
constexpr int Level = 20;    // among the scenery; what lies lower is behind them

/// Makes an object one: `landmarks/NAME`, whose part "front" stands before those who fight and whose part "behind" hides what
/// lies behind it, but not the weather. A level does so by an object of the class "Landmark" with the property "Drawing".
void Build(SceneObject& object, const std::string& name, const Hour& hour = {});
/// Those that a place has wherever its level puts the rest.
void Add(SceneBuilder& scene, std::string_view place, const Hour& hour);
/// Where the last one stands, in units from the level's left edge; 0 without any.
float Last(std::string_view place);
}
}
