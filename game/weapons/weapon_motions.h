#pragma once

#include "game/kinds/humanoid_animation.h"

namespace Korvane::Weapon {
class WeaponBase;

/// What a holder does with his weapon in hand. Each family of motions has them in this order.
enum class Doing : int { Idle, Fire, Run, Stumble, Leap, IdleStealth, Patrol, ThrowGrenade, Draw };
HumanoidAnimation MotionFor(const WeaponBase& weapon, Doing doing);

HumanoidAnimation ReloadMotion(const WeaponBase& weapon);
/// For weapons that take one round after the other.
struct InsertMotions {
    HumanoidAnimation Start, Insert, End;
};
InsertMotions InsertMotionsOf(const WeaponBase& weapon);
}
