#pragma once

#include "engine/scene/scene_object.h"

namespace Korvane::View {
class InGameOptionsView;
}

// The options, with all that opens from them. Each screen gets an object of its own on this one.

void AddOptionsView(SceneObject& on);
Ref<Korvane::View::InGameOptionsView> AddInGameOptionsView(SceneObject& on);
