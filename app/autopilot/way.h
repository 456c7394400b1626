#pragma once

#include "engine/core/math.h"

namespace Korvane {
/// What stands between two places of a level.
namespace Way {
/// The place where he already goes counts as nearer by this many units. Else he would sway for ever between two.
constexpr float Persistence = 2;

/// Whether one can walk from here to there.
bool IsOpen(Vec2 from, Vec2 to);
/// Whether something between the two stops the shots of an enemy who stands.
bool IsCovered(Vec2 from, Vec2 to);
/// Whether no gate of a place that is held keeps him from what is there: a stall, a cabinet, something on the ground.
bool IsWithinGates(Vec2 from, Vec2 to);
}
}
