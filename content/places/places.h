#pragma once

#include "engine/scene/scenes.h"

namespace Korvane {
/// The surroundings of a battle: sky, light, weather, landscape and ground. places.cpp has a table of all places.
namespace Places {
/// Adds the place with this name to a scene, for example "city" or "snow". The ground is `width` units long.
void Add(SceneBuilder& scene, std::string_view name, float width);
/// Returns the name of the place's background sound. Returns null if the game mode chooses the sound.
const char* AmbienceOf(std::string_view name);
std::vector<std::string> Names();
}
}
