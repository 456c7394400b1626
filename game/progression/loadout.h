#pragma once

#include "game/equipment/equipment_rules.h"
#include "game/frame/perk_data.h"
#include "game/frame/player_records.h"

namespace Korvane::View {
/// A slot of a loadout, as the equipment screen shows it. It holds one item.
struct LoadoutSlot {
    using Item = Equipment;

    EquipmentSelectMode Type;
    const std::string* Title;
    const std::string* EmptyText;    // shown while the slot is empty; weapon slots are never empty
    // The field that stores the item. Exactly one of these two is set.
    Item WeaponEquipment::* WeaponField = nullptr;
    Item PerkEquipment::* GearField = nullptr;

    Item& ItemIn(PerkEquipment& loadout) const { return WeaponField ? loadout.Equipment.*WeaponField : loadout.*GearField; }
    bool IsWeapon() const { return Type == EquipmentSelectMode::PrimaryWeapon || Type == EquipmentSelectMode::SecondaryWeapon; }
    bool IsWeaponGadget() const { return WeaponField && !IsWeapon(); }
    /// Whether the slot holds the secondary weapon or one of its gadgets. Their slots are the last values of `EquipmentSelectMode`.
    bool IsOfSecondary() const { return Type >= EquipmentSelectMode::SecondaryWeapon; }
};

namespace Loadout {
std::span<const LoadoutSlot> Slots();
/// Raises an error if no slot has this type.
const LoadoutSlot& GetSlot(EquipmentSelectMode type);

struct Group {
    std::string Title;    // may be empty
    std::vector<Equipment> Items;
};
/// Returns all items that a player with this perk and loadout can put into the slot. `None` is one of them if the slot may be empty.
std::vector<Group> GetChoices(const LoadoutSlot& slot, const PerkEquipment& loadout, const PerkData& perk);

/// Puts the item into the slot. A new weapon has no gadgets at first.
void Put(PerkEquipment& loadout, const LoadoutSlot& slot, Equipment item);
void SwapWeapons(WeaponEquipment& weapons);
/// Puts the default pistol in place of each weapon that the perk may not carry, and of a secondary weapon that equals the primary one.
void ReplaceForbiddenWeapons(WeaponEquipment& weapons, const PerkData& perk);
/// Removes a grenade that the perk can't use, and adds the gear that only this perk has.
void CorrectPerkGear(PerkEquipment& loadout);
}
}
