#include "game/equipment/equipment_helper.h"

#include "game/equipment/item_table.h"
#include "game/kinds/items.h"

namespace Korvane::EquipmentHelper {
namespace {
using Weapon::WeaponType;

/// Returns `Uncategorized` for everything that isn't a hand-held weapon.
WeaponType TypeOf(Equipment item)
{
    const ItemEntry* entry = FindItem(item);
    return entry ? entry->Type : WeaponType::Uncategorized;
}
}

bool IsHandGrenade(Equipment equipment)
{
    const ItemEntry* entry = FindItem(equipment);
    return entry && entry->Kind == ItemKind::Grenade;
}

bool IsGadgetWeapon(Equipment equipment)
{
    const ItemEntry* entry = FindItem(equipment);
    return entry && entry->Marks.IsSubWeapon;
}

bool IsShieldWeapon(Equipment equipment) { return IsHandgun(TypeOf(equipment)); }
bool IsHealingWeapon(Equipment weapon) { return TypeOf(weapon) == WeaponType::HealingWeapon; }
bool IsFlameWeapon(Equipment weapon) { return TypeOf(weapon) == WeaponType::FlameWeapon; }
bool IsExplosiveWeapon(Equipment weapon) { return IsLauncher(TypeOf(weapon)); }

bool IsLimitedWeapon(Equipment equipment) { return equipment == Equipment::Weapon_M1ASocom; }
bool IsDevWeapon(Equipment equipment) { return equipment == Equipment::Weapon_Hellsing454CasullPistol; }

/// Returns the weapons that players with this perk find in supply drops in addition to the usual ones.
std::vector<Equipment> GetPerkWeapons(PerkType perk)
{
    std::vector<Equipment> weapons;
    for (const ItemEntry& item : Items()) {
        if (item.Marks.IsInSupplyDropsFor(perk))
            weapons.push_back(item.Value);
    }
    return weapons;
}
}
