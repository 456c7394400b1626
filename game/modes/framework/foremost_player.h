#pragma once

#include "engine/core/math.h"

namespace Korvane {
/// Returns the position of the living player who is farthest ahead, which is to the right in all missions. If no player is alive,
/// returns the position of the local player.
Vec2 GetForemostPlayerPosition();
/// Returns the position of the living player who is farthest behind. If no player is alive, returns that of the local player.
Vec2 GetRearmostPlayerPosition();
}
