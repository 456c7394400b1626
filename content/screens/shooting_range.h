#pragma once

#include "engine/scene/scenes.h"

namespace Korvane {
class ShootingRange;

/// What the range measures, over the battle's display, and the panel with which the player changes its targets.
void AddShootingRangeDisplay(SceneBuilder& scene, ShootingRange& range);
}
