#pragma once

#include "engine/scene/scenes.h"

/// What every battle has, whatever is fought for: its managers, the pools of all that comes and goes, the camera, and
/// ground from 0 to `width` with its surface at height 0.
struct Battle {
    Battle(SceneBuilder& scene, float width);

    SceneObject& Managers;    // modes and their helpers go on it
    SceneObject& Camera;
};
