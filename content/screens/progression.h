#pragma once

#include "engine/scene/scene_object.h"

namespace Korvane::View {
class MainView;
}

/// Skills, upgrades of the soldier, and the shop.
void AddProgressionPages(SceneObject& on, Korvane::View::MainView& main);
