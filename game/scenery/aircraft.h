#pragma once

#include "engine/core/math.h"
#include "engine/core/ref.h"
#include "engine/scene/routine.h"

class Animator;

namespace Korvane {
/// Shows aircraft that bring or fetch people. The animator of an aircraft needs the states "Landing" and "TakeOff". Its object is
/// inactive while the aircraft is away, and the parent of that object marks where the aircraft lands.
namespace Aircraft {
/// Shows the aircraft and lets it land at this position. The landing takes `seconds`.
Routine CoLand(Ref<Animator> aircraft, Vec2 position, float seconds);
/// Lets the aircraft take off, and hides it once it is out of sight.
Routine CoLeave(Ref<Animator> aircraft);
}
}
