#pragma once

#include "engine/scene/scenes.h"

namespace Korvane {
/// A sound that fills the place, again and again, as long as its object is active.
Ref<SceneObject> AddAmbience(SceneBuilder& scene, const char* sound);
}
