#pragma once

#include "engine/core/math.h"
#include "engine/scene/scene_object.h"

namespace Korvane {
/// The jointed line figure, 2 units tall, facing right, its feet at its object's origin. What clips and rules find by
/// name, below the object that this is built into:
///
///     Hips, Hips/Torso, Hips/Torso/Head
///     Hips/Torso/UpperArmR/LowerArmR/HandR        R is the near side, the trigger hand; L the far one
///     Hips/UpperLegR/LowerLegR/FootR
///     Hips/Torso/WeaponHolder                     the weapon's grip; clips aim and kick it
///     Hips/Torso/WeaponHolder/GripR/ReachR        what the hands follow while these are shown; the weapon in hand
///     Hips/Torso/WeaponHolder/GripL/ReachL        places the grips, clips move what hangs on them
///     Hips/Torso/WeaponHolder/Muzzle              placed by the weapon too
namespace Figure {
inline constexpr float UpperArm = 0.33f, LowerArm = 0.30f, UpperLeg = 0.45f, LowerLeg = 0.42f;    // units
inline constexpr float HipHeight = 0.95f;

/// What covers what on one figure. Gear goes between.
enum Level { FarArm = -40, FarLeg = -30, Back = -20, Trunk = 0, NearLeg = 5, Chest = 10, Head = 20, Hat = 30, Weapon = 40, NearArm = 50 };

void Build(SceneObject& mesh, Color tint);
}
}
