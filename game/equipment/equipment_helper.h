#pragma once

#include "game/kinds/equipment.h"
#include "game/kinds/perk_type.h"

#include <vector>

/// Questions about the kind of an item. All answers are false for a number that no item has.
namespace Korvane::EquipmentHelper {
bool IsHandGrenade(Equipment equipment);
/// Whether the item is a gadget that is itself a weapon, mounted below the barrel of another one.
bool IsGadgetWeapon(Equipment equipment);
/// Whether the item is a handgun, which a player can use together with a shield.
bool IsShieldWeapon(Equipment equipment);
bool IsHealingWeapon(Equipment weapon);
bool IsFlameWeapon(Equipment weapon);
/// Whether the item is a grenade launcher or a rocket launcher.
bool IsExplosiveWeapon(Equipment weapon);
/// Whether only members of the task force and developers can get the item.
bool IsLimitedWeapon(Equipment equipment);
/// Whether only developers can get the item.
bool IsDevWeapon(Equipment equipment);

/// Returns the weapons that players with this perk find in supply drops in addition to the usual ones. Many perks have none.
std::vector<Equipment> GetPerkWeapons(PerkType perk);
}
