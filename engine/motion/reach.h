#pragma once

#include "engine/core/math.h"

class SceneObject;

/// Turns an upper and a lower limb so that the end of the lower one, `lowerLength` from its joint, touches a point of
/// the world, or points at it if it is too far. Limbs hang down from their joints. `bend` is 1 or -1: the side to which
/// the elbow goes, seen by a figure that faces right.
void Reach(SceneObject& upper, SceneObject& lower, float upperLength, float lowerLength, Vec2 point, float bend);
