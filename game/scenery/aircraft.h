#pragma once

#include "engine/core/math.h"
#include "engine/core/ref.h"
#include "engine/scene/routine.h"

class Animator;

namespace Korvane {
/// Aircraft of a scene that bring and fetch people, for everybody's eyes. Each has the states "Landing" and "TakeOff", hangs
/// below the object that is its place, and is hidden while it is away.
namespace Aircraft {
/// Comes down at a place within so many seconds.
Routine CoLand(Ref<Animator> aircraft, Vec2 place, float seconds);
Routine CoLeave(Ref<Animator> aircraft);
}
}
