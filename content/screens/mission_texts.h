#pragma once

#include "engine/interface/label.h"
#include "engine/scene/scenes.h"

/// A line that only some missions have, on the left below what the player brought along. `row` counts downwards from there.
Ref<Label> AddMissionText(SceneBuilder& scene, const char* name, int row = 0);
