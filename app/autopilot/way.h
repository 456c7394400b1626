#pragma once

#include "engine/core/math.h"

namespace Korvane {
/// Tells what is between two positions in the level.
namespace Way {
/// When the autopilot compares distances, its current destination counts as nearer by this many units. Otherwise it could go back and forth
/// between two destinations forever.
constexpr float DestinationBonus = 2;

/// Whether a player can walk from one position to the other, without a wall or another floor between them.
bool IsOpen(Vec2 from, Vec2 to);
/// Whether a wall or cover stops shots between the two positions, at the height at which a standing soldier fires.
bool IsCovered(Vec2 from, Vec2 to);
/// Whether no gate stops the player on the way from `from` to `to`, or at least until a shop at `to` is near enough. Gates only stop
/// players; enemies and allies can pass.
bool HasNoGateBetween(Vec2 from, Vec2 to);
}
}
