#pragma once

#include "engine/core/math.h"
#include "engine/core/ref.h"
#include "engine/scene/routine.h"

class Animator;

namespace Korvane {
/// Shows aircraft that bring or fetch people. The animator of an aircraft needs the states "Landing" and "TakeOff". The aircraft's object
/// is inactive while the aircraft is away. It needs a parent, which `CoLand` moves to the landing place.
namespace Aircraft {
/// Shows the aircraft and lets it land at this position. The landing takes `seconds`.
Routine CoLand(Ref<Animator> aircraft, Vec2 position, float seconds);
/// Lets the aircraft take off, and hides it once it is out of sight.
Routine CoLeave(Ref<Animator> aircraft);
}
}
