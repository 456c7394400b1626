#pragma once

#include "game/equipment/equipment_rules.h"
#include "game/frame/perk_data.h"
#include "game/frame/player_records.h"

namespace Korvane::View {
/// One place of a loadout, as the equipment screen shows it.
struct LoadoutSlot {
    using Item = Equipment;

    EquipmentSelectMode Mode;
    const std::string* Title;
    const std::string* Empty;                       // stands there while it holds nothing; a weapon slot always holds one
    Item WeaponEquipment::* OfWeapons = nullptr;    // one of these two
    Item PerkEquipment::* OfGear = nullptr;

    Item& In(PerkEquipment& loadout) const { return OfWeapons ? loadout.Equipment.*OfWeapons : loadout.*OfGear; }
    bool IsWeapon() const { return Mode == EquipmentSelectMode::PrimaryWeapon || Mode == EquipmentSelectMode::SecondaryWeapon; }
    bool IsWeaponGadget() const { return OfWeapons && !IsWeapon(); }
    bool IsOfSecondary() const { return Mode >= EquipmentSelectMode::SecondaryWeapon; }
};

/// What goes into a loadout, and with what else.
namespace Loadout {
std::span<const LoadoutSlot> Slots();
/// A mode without a slot is an error.
const LoadoutSlot& GetSlot(EquipmentSelectMode mode);

/// All that a slot offers, in groups: each with the text above it, or none.
struct Group {
    std::string Title;
    std::vector<Equipment> Items;
};
std::vector<Group> GetChoices(const LoadoutSlot& slot, const PerkEquipment& loadout, const PerkData& perk);

/// A new weapon comes without the old one's gadgets.
void Put(PerkEquipment& loadout, const LoadoutSlot& slot, Equipment item);
void SwapWeapons(WeaponEquipment& weapons);
/// The default pistol takes the place of what the perk may not carry, and of a second weapon like the first.
void CheckWeapons(WeaponEquipment& weapons, const PerkData& perk);
/// What a perk needs before it is used: its own gear, and nothing that it can't use.
void CheckGear(PerkEquipment& loadout);
}
}
