#pragma once

#include "engine/scene/scene_object.h"

/// Skills, upgrades of the soldier, and the shop.
void AddProgressionPages(SceneObject& on);
