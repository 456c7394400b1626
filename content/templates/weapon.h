#pragma once

#include "engine/scene/scene_object.h"
#include "game/weapons/weapon_data.h"

/// Builds a weapon's object: its rules, and its drawing part by part, so that magazines, slides and bolts can move.
void BuildWeapon(SceneObject& weapon, const Korvane::Weapon::WeaponData& data);
