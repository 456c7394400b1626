#pragma once

#include "game/kinds/equipment.h"
#include "game/kinds/weapon_type.h"
#include "game/kinds/weapon_upgrade_type.h"

#include <string>

/// What the screens say of weapons, in the player's language: raw values in blue, what his upgrades add in yellow.
namespace Korvane::View::WeaponTexts {
/// A line for each value that counts for such a weapon.
std::string GetWeaponStatsText(Equipment weapon);
const std::string& GetUpgradeName(Equipment weapon, WeaponUpgradeType type);
/// One upgrade of a weapon: how far it is, and what it gives.
std::string GetUpgradeText(Equipment weapon, WeaponUpgradeType type, int level);
/// With all levels of its upgrades behind it: "MK18 +7".
std::string GetWeaponNameText(Equipment weapon);
const std::string& GetWeaponCategoryText(Weapon::WeaponType type);
const std::string& GetWeaponAttachmentCategoryText(Weapon::WeaponAttachmentPosition place);
}
