#pragma once

#include "engine/scene/scenes.h"

namespace Korvane {
class GameModeBase;
}

/// What every battle has, whatever is fought for: its managers, the pools of all that comes and goes, the camera, and
/// ground from 0 to `width` with its surface at height 0.
struct Battle {
    static constexpr float ViewHeight = 11.25f;                  // units
    static constexpr float CameraHeight = ViewHeight * 0.3f;     // above the ground: a fifth of the picture lies below it

    Battle(SceneBuilder& scene, float width);

    /// Makes it a match of this mode, in the mode's place and with the display. The level says where players and enemies
    /// come in.
    void AddMatch(SceneBuilder& scene, Korvane::GameModeBase& mode, std::string_view level);

    /// Units that only this battle knows, ready from the start.
    void AddUnits(std::string_view templateName, int count);
    /// The same, with the wrecks that they leave.
    void AddVehicles(std::string_view templateName, int count);

    SceneObject& Managers;    // modes and their helpers go on it
    SceneObject& Camera;
    const float Width;
};
