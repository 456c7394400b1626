#pragma once

#include "engine/scene/level_map.h"
#include "engine/scene/scenes.h"

namespace Korvane {
class GameModeBase;

/// Adds to a scene what every battle needs: the managers, the pools of reusable objects, the camera and the ground. The ground extends from
/// x = 0 to the battle's width, and its surface is at y = 0.
struct Battle {
    static constexpr float ViewHeight = 11.25f;    // visible height of the world, in units
    /// Height of the camera above the ground. With this value, the lowest fifth of the view shows what is below the ground's surface.
    static constexpr float CameraHeight = ViewHeight * 0.3f;

    /// Adds an empty battle of this width.
    Battle(SceneBuilder& scene, float width);
    /// Adds a battle for a level of `content/levels/`. Only `AddMatch` adds the objects of the level.
    Battle(SceneBuilder& scene, std::string_view level) : Battle(scene, LevelMap::Named(level)) {}

    /// Makes the battle a match of this mode: adds the mode's place, the objects of the level and the display.
    void AddMatch(SceneBuilder& scene, GameModeBase& mode);

    /// Adds a pool with `count` objects of a template that not every battle needs.
    void AddPool(std::string_view templateName, int count);
    /// Adds a pool with vehicles, and another one with their wrecks.
    void AddVehicles(std::string_view templateName, int count);

    SceneObject& Managers;    // the object that has the managers and the game mode as components
    SceneObject& CameraObject;
    const float Width;

private:
    Battle(SceneBuilder& scene, LevelMap level);
    void SetDefaultTargetsOfUnits(SceneBuilder& scene) const;

    LevelMap m_Level;
};
}
