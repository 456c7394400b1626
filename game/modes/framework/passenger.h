#pragma once

#include "engine/scene/scene_object.h"

namespace Korvane {
/// The player while others fly or drive him: he looks on, and his controls are gone from the picture.
namespace Passenger {
/// The fallen, too. `seen` is what the picture follows.
void GetIn(const SceneObject& cabin, SceneObject& seen);
/// Who has come late gets out where his friends are by now.
void GetOut(Vec2 place);
/// Whoever is aboard, or hides, stands so far below the ground that nobody sees him.
bool IsCabin(Vec2 place);
}
}
