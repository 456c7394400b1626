#pragma once

#include "game/kinds/equipment.h"
#include "game/kinds/perk_type.h"
#include "game/kinds/weapon_attachment_type.h"
#include "game/kinds/weapon_type.h"

#include <span>
#include <string_view>
#include <vector>

namespace Korvane {
/// The kind of an item. The enumerators are the first words of the item names, such as "Weapon_Glock17".
enum class ItemKind : uint8_t {
    None,
    Weapon,
    WeaponGadget,
    Armor,
    Med,
    Grenade,
    Hat,
    Back,
    Chest,
    Shield,
    Emotes,
    Ally,
    CharacterGadget,
};

struct ItemPrice {
    int Cash = 0;
    bool IsGoldOnly = false;
    int FixedGold = 0;    // price in gold; 0: calculated from the cash price
};

/// The optional marks at the end of an item's row in `items.inc`.
struct ItemMarks {
    bool IsNew = false;          // the equipment screen marks the item as new
    bool IsSubWeapon = false;    // a gadget that is itself a weapon, mounted below the barrel of another one
    uint32_t PerkBits = 0;       // one bit for each perk whose players find the weapon in supply drops

    bool IsInSupplyDropsFor(PerkType perk) const
    {
        const auto bit = static_cast<uint32_t>(perk);
        return bit < 32 && (PerkBits >> bit & 1) != 0;
    }
};

/// The data of one item: its row in `items.inc`.
struct ItemEntry {
    Equipment Value;
    std::string_view Name;    // for example "Weapon_Glock17"
    ItemKind Kind;
    ItemPrice Price = {};
    std::string_view NameKey = {};           // key of the name in the texts, without "equipment." at its beginning
    std::string_view DescriptionKey = {};    // key of the description, without "Description" at its end

    // Only for weapons.
    Weapon::WeaponType Type = Weapon::WeaponType::Uncategorized;    // turrets, the weapons of vehicles and sub-weapons keep this value
    std::span<const Equipment> Gadgets = {};                        // sold for this weapon

    // Only for weapon gadgets.
    Weapon::WeaponAttachmentType Attachment = {};
    Weapon::WeaponAttachmentPosition Position = Weapon::WeaponAttachmentPosition::Invalid;

    int Level = 0;    // of a character gadget: 1 to 4, which is also the number of its slot; 0 for other items

    ItemMarks Marks = {};
    bool IsSold = true;    // the equipment screen offers the item
};

/// All items, in the order of the equipment screen.
std::span<const ItemEntry> Items();
/// Returns null for a number that no item has.
const ItemEntry* FindItem(Equipment item);
/// Returns all gadgets that can be mounted on a weapon: those that are sold for it, and then
/// those that only computer-controlled soldiers have.
std::vector<Equipment> MountableGadgets(Equipment weapon);
/// Whether the equipment screen offers the item. False for a number that no item has, and true for `None`, the choice of an empty slot.
bool IsSold(Equipment item);
/// Throws an `Error` if the equipment screen doesn't offer the item.
const ItemEntry& GetSoldItem(Equipment item);
}
