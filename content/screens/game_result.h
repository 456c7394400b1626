#pragma once

#include "engine/scene/scene_object.h"

namespace Korvane::Scene {
class GameResult;
}

namespace Korvane {
/// Adds the controls of the result screen on its right half. The left half shows the player's soldier.
Ref<Scene::GameResult> AddGameResult(SceneObject& parent);
}
