#pragma once

#include "game/kinds/equipment.h"
#include "game/kinds/perk_type.h"

#include <vector>

/// What kind of thing an item is. A number that no item has is of no kind.
namespace Korvane::EquipmentHelper {
bool IsHandGrenade(Equipment equipment);
/// A launcher below a barrel.
bool IsGadgetWeapon(Equipment equipment);
/// One hand is enough for it, so the other can hold a shield.
bool IsShieldWeapon(Equipment equipment);
bool IsHealingWeapon(Equipment weapon);
bool IsFlameWeapon(Equipment weapon);
/// Grenade and rocket launchers.
bool IsExplosiveWeapon(Equipment weapon);
/// Only for members of the task force and developers.
bool IsLimitedWeapon(Equipment equipment);
/// Only for developers.
bool IsDevWeapon(Equipment equipment);

/// What players of this perk find in supply drops beside the usual weapons; nothing for many of the perks.
std::vector<Equipment> GetPerkWeapons(PerkType perk);
}
