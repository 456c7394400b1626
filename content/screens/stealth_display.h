#pragma once

#include "engine/scene/scenes.h"

namespace Korvane {
class StealthModeBase;
}

/// Whether somebody sees the player, and how long the cameras don't.
void AddStealthDisplay(SceneBuilder& scene, Korvane::StealthModeBase& mode);
