#pragma once

#include "engine/core/math.h"
#include "engine/scene/scene_object.h"

namespace Korvane {
/// The jointed line figure of all soldiers and zombies. It is 2 units tall and faces right, with its feet at the origin of its object.
/// Motion clips and game code find its joints by name, below the object that holds the figure:
///
///     Hips, Hips/Torso, Hips/Torso/Head
///     Hips/Torso/UpperArmR/LowerArmR/HandR    R: the side near the viewer, with the hand that pulls the trigger; L: the far side
///     Hips/UpperLegR/LowerLegR/FootR
///     Hips/Torso/WeaponHolder                 holds the weapon; clips rotate and move it for aim and recoil
///     Hips/Torso/WeaponHolder/GripR, GripL    where the hands hold the weapon; set for each weapon
///     Hips/Torso/WeaponHolder/GripR/ReachR    the right hand follows it while it is active; moved by clips
///     Hips/Torso/WeaponHolder/GripL/ReachL    the same for the left hand
///     Hips/Torso/WeaponHolder/Muzzle          where shots start; set for each weapon
namespace Figure {
// Lengths of the limbs, in units.
inline constexpr float UpperArm = 0.33f;
inline constexpr float LowerArm = 0.30f;
inline constexpr float UpperLeg = 0.45f;
inline constexpr float LowerLeg = 0.42f;

inline constexpr float HipHeight = 0.95f;    // units above the ground

/// The drawing levels on one figure: a higher level covers a lower one. Clothes and gear use the levels between these.
enum Level { FarArm = -40, FarLeg = -30, Back = -20, Trunk = 0, NearLeg = 5, Chest = 10, Head = 20, Hat = 30, Weapon = 40, NearArm = 50 };

/// Builds the figure below `mesh`.
void Build(SceneObject& mesh, Color tint);
}
}
