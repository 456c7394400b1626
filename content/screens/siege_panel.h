#pragma once

#include "engine/scene/scenes.h"

namespace Korvane {
class SiegeMission;
}

/// What is left to do in the tower, what was found there, and who comes back when.
void AddSiegePanel(SceneBuilder& scene, Korvane::SiegeMission& mode);
