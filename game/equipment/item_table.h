#pragma once

#include "game/kinds/equipment.h"
#include "game/kinds/perk_type.h"
#include "game/kinds/weapon_attachment_type.h"
#include "game/kinds/weapon_type.h"

#include <span>
#include <string_view>
#include <vector>

namespace Korvane {
/// The first word of an item's name.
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

/// What it costs to own an item.
struct ItemPrice {
    int Cash = 0;
    bool IsGoldOnly = false;
    /// Replaces what the cash price comes to in gold; 0 doesn't.
    int FixedGold = 0;
};

/// What distinguishes an item beside its columns.
struct ItemMarks {
    bool IsNew = false;
    /// A gadget that fires by itself, below the barrel.
    bool IsLauncher = false;
    /// One bit for each perk whose players also find it in supply drops.
    uint32_t PerkBits = 0;

    bool IsFor(PerkType perk) const
    {
        const auto bit = static_cast<uint32_t>(perk);
        return bit < 32 && (PerkBits >> bit & 1) != 0;
    }
};

/// What the table `items.inc` says of one item.
struct ItemEntry {
    Equipment Value;
    std::string_view Name;    // "Weapon_Glock17"
    ItemKind Kind;
    ItemPrice Price = {};
    /// The text keys below "equipment": the name's, and the description's without "Description" behind it.
    std::string_view Text = {};
    std::string_view DescribedBy = {};

    /// `Uncategorized` for what isn't carried by hand: turrets, vehicles, second barrels.
    Weapon::WeaponType Type = Weapon::WeaponType::Uncategorized;
    std::span<const Equipment> Gadgets = {};
    /// What a weapon gadget is, and where it sits.
    Weapon::WeaponAttachmentType Attachment = {};
    Weapon::WeaponAttachmentPosition Position = Weapon::WeaponAttachmentPosition::Invalid;
    /// 1 to 4 for a character gadget: the slot that takes it.
    int Level = 0;

    ItemMarks Marks = {};
    bool IsSold = true;
};

/// All items, in the order in which lists show them.
std::span<const ItemEntry> Items();
/// Null for a number that no item has.
const ItemEntry* FindItem(Equipment item);
/// All that can sit on a weapon: what is sold for it, then what only the computer's soldiers have there.
std::vector<Equipment> MountableGadgets(Equipment weapon);
/// The entry of what stands in the equipment screen; anything else is an error.
const ItemEntry& GetSoldItem(Equipment item);
}
