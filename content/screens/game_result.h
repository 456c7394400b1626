#pragma once

#include "engine/scene/scene_object.h"

namespace Korvane::Scene {
class GameResult;
}

namespace Korvane {
/// What the last match has brought, on the right half of the screen; the left one is the player's.
Ref<Scene::GameResult> AddGameResult(SceneObject& on);
}
