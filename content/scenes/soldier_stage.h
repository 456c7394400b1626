#pragma once

#include "engine/scene/scenes.h"

namespace Korvane {
class PreviewCharacter;

/// The player's soldier, large, for screens that show him. `aside` counts units from the middle of the picture.
Ref<PreviewCharacter> AddSoldierStage(SceneBuilder& scene, float aside = 0);
/// Those of up to four friends, smaller and hidden at first.
std::vector<Ref<PreviewCharacter>> AddFriendsSoldiers(SceneBuilder& scene);
/// One of the places around him.
std::vector<Ref<SceneObject>> AddSurroundings(SceneBuilder& scene, std::string_view place);
/// Something on the ground beside him, at so many units from the middle.
SceneObject& AddBeside(SceneBuilder& scene, const char* drawing, float aside, float scale);
}
