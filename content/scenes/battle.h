#pragma once

#include "engine/scene/level_map.h"
#include "engine/scene/scenes.h"

namespace Korvane {
class GameModeBase;

/// What every battle has, whatever is fought for: its managers, the pools of all that comes and goes, the camera, and
/// ground from 0 to its width with the surface at height 0.
struct Battle {
    static constexpr float ViewHeight = 11.25f;                 // units
    static constexpr float CameraHeight = ViewHeight * 0.3f;    // above the ground: a fifth of the picture lies below it

    /// An empty field.
    Battle(SceneBuilder& scene, float width);
    /// As wide as a level (`content/levels/`), which comes with the match.
    Battle(SceneBuilder& scene, std::string_view level) : Battle(scene, LevelMap::Named(level)) {}

    /// Makes it a match of this mode, in the mode's place and with the display. The level says where players and enemies
    /// come in.
    void AddMatch(SceneBuilder& scene, GameModeBase& mode);

    /// Units that only this battle knows, ready from the start.
    void AddUnits(std::string_view templateName, int count);
    /// The same, with the wrecks that they leave.
    void AddVehicles(std::string_view templateName, int count);

    SceneObject& Managers;    // modes and their helpers go on it
    SceneObject& Camera;
    const float Width;

private:
    Battle(SceneBuilder& scene, LevelMap level);
    void SetDefaultTargets(SceneBuilder& scene) const;

    LevelMap m_Level;
};
}
