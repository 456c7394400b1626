#pragma once

#include "engine/scene/scene_object.h"

namespace Korvane::View {
class GameDataPage;
class InGameOptionsView;
}

namespace Korvane {
// The options, with all that opens from them. Each screen gets an object of its own on this one.

/// Returns the page of the player's account.
Ref<View::GameDataPage> AddOptionsView(SceneObject& on);
Ref<View::InGameOptionsView> AddInGameOptionsView(SceneObject& on);
}
