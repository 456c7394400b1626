#pragma once

#include "engine/scene/scene_object.h"

namespace Korvane::View {
class GameDataPage;
class InGameOptionsView;
}

namespace Korvane {
// The options, and the screens that open from them. Each function adds a child object with its screens to `parent`.

/// Adds the options of the menu. Returns the page that shows the player's account.
Ref<View::GameDataPage> AddOptionsView(SceneObject& parent);
/// Adds the options of the pause menu.
Ref<View::InGameOptionsView> AddInGameOptionsView(SceneObject& parent);
}
