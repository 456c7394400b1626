#pragma once

#include "engine/scene/scene_object.h"

namespace Korvane {
/// Lets the local player ride in an aircraft or a vehicle. Meanwhile the character stands in a hidden cabin far below the ground, the
/// camera shows the vehicle, and there are no controls.
namespace Passenger {
/// Moves the local player, alive or dead, into the cabin. `cameraTarget` is the object that the camera follows.
void GetIn(const SceneObject& cabin, SceneObject& cameraTarget);
/// Moves the local player out of the cabin to `position` and shows the controls again. If this machine has loaded the battle late,
/// the player is moved to the other players instead.
void GetOut(Vec2 position);
/// Whether the local player is between `GetIn` and `GetOut`.
bool IsRiding();
/// Whether this position is in a cabin. Players who hide are put as far below the ground, so it is true for them, too.
bool IsInCabin(Vec2 position);
}
}
