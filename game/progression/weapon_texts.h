#pragma once

#include "game/kinds/equipment.h"
#include "game/kinds/weapon_type.h"
#include "game/kinds/weapon_upgrade_type.h"

#include <string>

/// Texts about weapons, in the player's language.
namespace Korvane::View::WeaponTexts {
/// Returns the values of a weapon, one in each line. Values are blue; the part that comes from the player's upgrades follows in yellow.
std::string GetWeaponStatsText(Equipment weapon);
const std::string& GetUpgradeName(Equipment weapon, WeaponUpgradeType type);
/// Returns the name, the level and the bonus of an upgrade.
std::string GetUpgradeText(Equipment weapon, WeaponUpgradeType type, int level);
/// Returns the name of a weapon with the sum of its upgrade levels, such as "MK18 +7".
std::string GetWeaponNameText(Equipment weapon);
const std::string& GetWeaponCategoryText(Weapon::WeaponType type);
const std::string& GetWeaponAttachmentCategoryText(Weapon::WeaponAttachmentPosition position);
}
