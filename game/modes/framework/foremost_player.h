#pragma once

#include "engine/core/math.h"

namespace Korvane {
// Missions lead to the right: those ahead of the players come before the first of them, those behind after the last. The
// dead don't count; if nobody lives, the player at this machine stands for all.
Vec2 GetForemostPlayerPosition();
Vec2 GetRearmostPlayerPosition();
}
