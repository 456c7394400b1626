#pragma once

#include "engine/scene/scene_object.h"

namespace Korvane::View {
class GameDataPage;
class InGameOptionsView;
}

// The options, with all that opens from them. Each screen gets an object of its own on this one.

/// Returns the page of the player's account.
Ref<Korvane::View::GameDataPage> AddOptionsView(SceneObject& on);
Ref<Korvane::View::InGameOptionsView> AddInGameOptionsView(SceneObject& on);
