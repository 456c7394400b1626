#pragma once

#include "engine/scene/scene_object.h"

namespace Korvane::View {
class MainView;
}

/// The page for whoever has lost his progress.
void AddDataRecoveryPage(SceneObject& on, Korvane::View::MainView& main);
