#pragma once

#include "engine/scene/scenes.h"

namespace Korvane {
/// The surroundings of a battle: sky, light, what lies in the distance, and the ground.
namespace Places {
/// By its name in the table: "city", "harbour", "snow". The ground runs from 0 to `width`.
void Add(SceneBuilder& scene, std::string_view name, float width);
/// The sound that fills it, or null where the mode changes it.
const char* AmbienceOf(std::string_view name);
std::vector<std::string> Names();
}
}
