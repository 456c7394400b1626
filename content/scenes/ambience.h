#pragma once

#include "engine/scene/scenes.h"

namespace Korvane {
/// Adds the background sound of a place. It is repeated as long as the returned object is active.
Ref<SceneObject> AddAmbience(SceneBuilder& scene, const char* sound);
}
