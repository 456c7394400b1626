#pragma once

#include "engine/scene/scenes.h"

namespace Korvane {
class PreviewCharacter;

// The scene behind the menus and the result screen. Its x positions are in units from the middle of the view.

/// Adds the camera and the player's soldier.
Ref<PreviewCharacter> AddSoldierStage(SceneBuilder& scene, float x = 0);
/// Adds the hidden soldiers of the four players in a lobby. They are smaller than the one of `AddSoldierStage`.
std::vector<Ref<PreviewCharacter>> AddLobbySoldiers(SceneBuilder& scene);
/// Adds one of the `Places` and returns its objects.
std::vector<Ref<SceneObject>> AddSurroundings(SceneBuilder& scene, std::string_view place);
/// A drawing that stands on the ground beside the soldier.
struct Prop {
    const char* Picture;
    float X;
    float Scale;
};
SceneObject& AddProp(SceneBuilder& scene, const Prop& prop);
}
