#pragma once

#include "engine/scene/scenes.h"

/// A sound that goes on as long as the object is active.
Ref<SceneObject> AddAmbience(SceneBuilder& scene, const char* sound);
