#pragma once

#include "engine/scene/scenes.h"

namespace Korvane {
class SearchAndDestroy;
class StealthModeBase;
}

/// Whether somebody sees the player, and how long the cameras don't.
void AddStealthDisplay(SceneBuilder& scene, Korvane::StealthModeBase& mode);
/// What is still to be done.
void AddObjectiveList(SceneBuilder& scene, Korvane::SearchAndDestroy& mode);
