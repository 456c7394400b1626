#pragma once

#include "engine/scene/scenes.h"

namespace Korvane {
class ShootingRange;

/// Adds the measurements of the shooting range to the battle's display, and the panel in which the player chooses the target and
/// the environment.
void AddShootingRangeDisplay(SceneBuilder& scene, ShootingRange& range);
}
