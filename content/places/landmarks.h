#pragma once

#include "engine/scene/scenes.h"

/// What stands only once in a place, so that one knows where one is: a lighthouse, a gate, the rooms of a tower.
namespace Landmarks {
void Add(SceneBuilder& scene, std::string_view place);
}
