#pragma once

#include "engine/core/math.h"

#include <optional>
#include <string>

/// How to get through a level whose parts lie behind walls, or on other floors, and are joined by doors.
namespace Way {
/// The place where he already goes counts as nearer by this many units. Else he would sway for ever between two.
constexpr float Persistence = 2;

/// Whether one can walk from here to there.
bool IsOpen(Vec2 from, Vec2 to);
/// Whether something between the two stops the shots of an enemy who stands.
bool IsCovered(Vec2 from, Vec2 to);
/// Whether no gate of a place that is held keeps him from a stall there.
bool IsWithinGates(Vec2 from, Vec2 stall);
/// Whether a door that leads elsewhere is here.
bool IsDoor(Vec2 place);
/// Whether a button with this text leads through a door.
bool IsDoor(const std::string& offer);
/// Where to walk first: there, or to the first of the doors that lead there.
Vec2 FirstStep(Vec2 from, Vec2 to);
/// The nearest door that nobody has opened yet, or the one through which he gets to such a door; none if all stand open.
/// `goal` is where he is on his way to.
std::optional<Vec2> FindClosedDoor(Vec2 from, std::optional<Vec2> goal);
}
