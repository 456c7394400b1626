#pragma once

#include "game/kinds/humanoid_animation.h"

namespace Korvane::Weapon {
class WeaponBase;

/// What a figure does while it holds a weapon. `HumanoidAnimation` lists the animations of each type of weapon in the same order.
enum class WeaponAction : int { Idle, Fire, Run, Stumble, Leap, IdleStealth, Patrol, ThrowGrenade, Draw };
HumanoidAnimation AnimationFor(const WeaponBase& weapon, WeaponAction action);

/// Returns the animation for the reload of a whole magazine.
HumanoidAnimation ReloadAnimationOf(const WeaponBase& weapon);

/// The animations for a reload round by round. `Insert` is played for each round.
struct InsertAnimations {
    HumanoidAnimation Start, Insert, End;
};
InsertAnimations InsertAnimationsOf(const WeaponBase& weapon);
}
