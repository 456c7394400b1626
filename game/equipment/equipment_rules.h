#pragma once

#include "game/kinds/equipment.h"
#include "game/kinds/perk_type.h"
#include "game/kinds/weapon_type.h"
#include "game/kinds/weapon_upgrade_type.h"

#include <span>
#include <vector>

namespace Korvane {
struct PerkData;
}

namespace Korvane::View {
/// A slot of a loadout, for which the equipment screen offers items.
enum class EquipmentSelectMode : int32_t {
    None = -1,
    PrimaryWeapon = 0,
    PrimaryWeaponGadget1 = 1,
    PrimaryWeaponGadget2 = 2,
    PrimaryWeaponGadget3 = 3,
    PrimaryWeaponGadget4 = 4,
    Armor = 10,
    Med = 11,
    Grenade = 12,
    DedicatedEquipment = 13,
    Hat = 20,
    Back = 21,
    CharacterGadget1 = 30,
    CharacterGadget2 = 31,
    CharacterGadget3 = 32,
    CharacterGadget4 = 33,
    Emotes = 40,
    SecondaryWeapon = 100,
    SecondaryWeaponGadget1 = 101,
    SecondaryWeaponGadget2 = 102,
    SecondaryWeaponGadget3 = 103,
    SecondaryWeaponGadget4 = 104,
};

/// The rules for loadouts: which items a slot offers, which gadgets fit on a weapon, and what upgrades cost. The functions throw an `Error`
/// for values that they don't know.
namespace EquipmentRules {
/// All types of weapons that are sold, in the order of the equipment screen.
std::span<const Weapon::WeaponType> WeaponTypes();
/// Returns the types of weapons that the perk is made for, possibly none. The equipment screen shows them first.
std::span<const Weapon::WeaponType> GetPerkWeaponTypes(PerkType perkType);
std::vector<Equipment> GetWeaponEquipmentList(Weapon::WeaponType weaponType);
/// Whether a player with this perk may carry a weapon of this type. `asSecond`: as the secondary weapon of a loadout, or, in a match, while
/// the player already carries a heavy weapon.
bool MayCarry(const PerkData& perk, Weapon::WeaponType type, bool asSecond);

Weapon::WeaponAttachmentPosition GetGadgetAttachmentPosition(Equipment gadget);
/// Returns all gadgets that fit on a weapon.
std::vector<Equipment> GetEquipmentForWeaponGadget(Equipment weapon);
/// Returns the gadgets that can still be added to the weapon, and `None` as the choice to add nothing. `mounted`: the gadgets that are on
/// the weapon already.
std::vector<Equipment> GetGadgetsForFreePositions(Equipment weapon, std::span<const Equipment> mounted);

/// Returns the items that the equipment screen offers for a slot. Only for slots that don't take weapons or weapon gadgets.
std::vector<Equipment> GetEquipment(EquipmentSelectMode slot, PerkType perkType);
/// Whether players with this perk have a slot for an item that only this perk uses, such as a shield.
bool HasPerkDedicatedEquipment(PerkType perkType);

/// Sorts items by their price in cash. Those that are only sold for gold come last.
std::vector<Equipment> SortByPrice(std::vector<Equipment> equipment);
/// Whether the equipment screen marks the item as new.
bool IsNew(Equipment equipment);

/// Returns the cash that it costs to raise an upgrade of this weapon from the level below to `level`.
int GetUpgradeCost(Equipment equipment, WeaponUpgradeType upgradeType, int level);
}
}

template <>
struct EnumRange<Korvane::View::EquipmentSelectMode> {
    static constexpr int Min = -1;
    static constexpr int Max = 104;
};
