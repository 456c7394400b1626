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
/// The slot of a loadout that the player is filling.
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

/// What goes into which slot, what fits on which weapon, and what an upgrade costs. Asking about a value without an
/// answer is an error that names it.
namespace EquipmentRules {
/// The weapon categories, in the order of the screen.
std::span<const Weapon::WeaponType> WeaponTypes();
/// The perk's own categories, shown before the others; may be empty.
std::span<const Weapon::WeaponType> GetPerkWeaponTypes(PerkType perkType);
std::vector<Equipment> GetWeaponEquipmentList(Weapon::WeaponType weaponType);
/// Whether a perk has hands for such a weapon. `asSecond`: in the second place of a loadout, or in the field beside a heavy one.
bool MayCarry(const PerkData& perk, Weapon::WeaponType type, bool asSecond);

Weapon::WeaponAttachmentPosition GetGadgetAttachmentPosition(Equipment gadget);
/// All gadgets that fit a weapon.
std::vector<Equipment> GetEquipmentForWeaponGadget(Equipment weapon);
/// `None`, and the gadgets for those places on the weapon that are still free.
std::vector<Equipment> GetEquipmentForFreePlaces(Equipment weapon, std::span<const Equipment> fitted);

/// What a slot offers, other than weapons and their gadgets.
std::vector<Equipment> GetEquipment(EquipmentSelectMode mode, PerkType perkType);
bool HasPerkDedicatedEquipment(PerkType perkType);

/// For cash first, then for gold only; the cheaper first.
std::vector<Equipment> GetOrderedEquipment(std::vector<Equipment> equipment);
/// Whether the item carries the badge "New".
bool IsNew(Equipment equipment);

/// Cash for raising an upgrade to this level.
int GetUpgradeCost(Equipment equipment, WeaponUpgradeType upgradeType, int level);
}
}

template <>
struct EnumRange<Korvane::View::EquipmentSelectMode> {
    static constexpr int Min = -1;
    static constexpr int Max = 104;
};
namespace Korvane {
}
