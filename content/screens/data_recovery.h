#pragma once

#include "engine/scene/scene_object.h"

/// The page for whoever has lost his progress.
void AddDataRecoveryPage(SceneObject& on);
