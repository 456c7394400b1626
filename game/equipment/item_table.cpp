#include "game/equipment/item_table.h"

#include "engine/core/error.h"
#include "game/equipment/gadget_fits.h"
#include "game/kinds/items.h"

namespace Korvane {
namespace {
// What the columns `price` and `marks` of `items.inc` can contain.

constexpr int Shared = 3000;    // cash; a price that many items have
constexpr ItemPrice Price(int cash) { return {.Cash = cash}; }
constexpr ItemPrice Price(ItemPrice price) { return price; }
constexpr ItemPrice Gold(int cash) { return {.Cash = cash, .IsGoldOnly = true}; }
constexpr ItemPrice CashOrGold(int cash, int gold) { return {.Cash = cash, .FixedGold = gold}; }

enum class Mark { New, SubWeapon };    // SubWeapon: the gadget is itself a weapon, for example a shotgun below the barrel
using enum Mark;
using enum PerkType;

constexpr void AddMark(ItemMarks& marks, Mark mark)
{
    if (mark == New)
        marks.IsNew = true;
    else
        marks.IsSubWeapon = true;
}
constexpr void AddMark(ItemMarks& marks, PerkType perk) { marks.PerkBits |= 1u << static_cast<int>(perk); }
/// Combines any number of `Mark` and `PerkType` values.
constexpr ItemMarks Marks(auto... values)
{
    ItemMarks marks;
    (AddMark(marks, values), ...);
    return marks;
}

/// The fields that the rows of all kinds have in common.
#define ITEM(kind, name, price, text, description)                                                                                         \
    .Value = Equipment::kind##_##name, .Name = #kind "_" #name, .Kind = ItemKind::kind, .Price = Price(price), .NameKey = #text,           \
    .DescriptionKey = #description

constexpr ItemEntry Table[] = {
    {.Value = Equipment::None, .Name = "None", .Kind = ItemKind::None},
#define WEAPON(number, name, type, price, gadgets, text, ...)                                                                              \
    {ITEM(Weapon, name, price, text, text), .Type = Weapon::WeaponType::type, .Gadgets = GadgetFits::gadgets, .Marks = Marks(__VA_ARGS__)},
#define GADGET(number, name, attachment, position, price, text, description, ...)                                                          \
    {ITEM(WeaponGadget, name, price, text, description), .Attachment = Weapon::WeaponAttachmentType::attachment,                           \
     .Position = Weapon::WeaponAttachmentPosition::position, .Marks = Marks(__VA_ARGS__)},
#define GEAR(number, kind, name, price, text, ...) {ITEM(kind, name, price, text, text), .Marks = Marks(__VA_ARGS__)},
#define CHARACTER_GADGET(number, name, cash1, gold1, cash2, cash3And4, text)                                                               \
    {ITEM(CharacterGadget, name##1, CashOrGold(cash1, gold1), text, text), .Level = 1},                                                    \
        {ITEM(CharacterGadget, name##2, Gold(cash2), text, text), .Level = 2},                                                             \
        {ITEM(CharacterGadget, name##3, Gold(cash3And4), text, text), .Level = 3},                                                         \
        {ITEM(CharacterGadget, name##4, Gold(cash3And4), text, text), .Level = 4},
#define UNSOLD(number, kind, name) {ITEM(kind, name, 0, , ), .IsSold = false},
#include "game/kinds/items.inc"
};
#undef ITEM

/// Makes the compiler report an error, with both names, if two items have the same number. The function is never called.
[[maybe_unused]] constexpr void CheckForDuplicateNumbers(Equipment item)
{
    switch (item) {
    case Equipment::None:
#define WEAPON(number, name, ...) case Equipment::Weapon_##name:
#define GADGET(number, name, ...) case Equipment::WeaponGadget_##name:
#define GEAR(number, kind, name, ...) case Equipment::kind##_##name:
#define CHARACTER_GADGET(number, name, ...)                                                                                                \
    case Equipment::CharacterGadget_##name##1:                                                                                             \
    case Equipment::CharacterGadget_##name##2:                                                                                             \
    case Equipment::CharacterGadget_##name##3:                                                                                             \
    case Equipment::CharacterGadget_##name##4:
#define UNSOLD(number, kind, name) case Equipment::kind##_##name:
#include "game/kinds/items.inc"
        break;
    }
}
}

std::span<const ItemEntry> Items() { return Table; }

const ItemEntry* FindItem(Equipment item)
{
    static const auto byValue = [] {
        std::unordered_map<Equipment, const ItemEntry*> result;
        for (const ItemEntry& entry : Table)
            result.emplace(entry.Value, &entry);
        return result;
    }();
    const auto found = byValue.find(item);
    return found == byValue.end() ? nullptr : found->second;
}

/// Returns the gadgets that are sold for the weapon, and those that only computer-controlled soldiers mount on it.
std::vector<Equipment> MountableGadgets(Equipment weapon)
{
    using enum Equipment;
    struct SoldierGadget {
        Equipment Weapon, Gadget;
    };
    static constexpr SoldierGadget soldierGadgets[] = {
        {Weapon_AWM, WeaponGadget_LaserSightIR},
        {Weapon_M249, WeaponGadget_VerticalGrip},
        {Weapon_M95, WeaponGadget_Muzzlebrake},
        {Weapon_M95, WeaponGadget_LaserSightIR},
    };
    const ItemEntry* item = FindItem(weapon);
    if (!item)
        return {};
    std::vector<Equipment> gadgets(item->Gadgets.begin(), item->Gadgets.end());
    for (const auto& candidate : soldierGadgets) {
        if (candidate.Weapon == weapon)
            gadgets.push_back(candidate.Gadget);
    }
    return gadgets;
}

bool IsSold(Equipment item)
{
    const ItemEntry* entry = FindItem(item);
    return entry && entry->IsSold;
}

const ItemEntry& GetSoldItem(Equipment item)
{
    if (!IsSold(item))
        throw Error("Not in the equipment screen: " + EnumName(item));
    return *FindItem(item);
}
}

template <>
std::string EnumName(Korvane::Equipment item)
{
    const auto* entry = Korvane::FindItem(item);
    return entry ? std::string(entry->Name) : std::to_string(static_cast<int32_t>(item));
}

/// Finds an item by its name, for example "Weapon_Glock17".
template <>
std::optional<Korvane::Equipment> EnumValue(std::string_view name)
{
    static const auto byName = [] {
        std::unordered_map<std::string_view, Korvane::Equipment> result;
        for (const auto& entry : Korvane::Items())
            result.emplace(entry.Name, entry.Value);
        return result;
    }();
    const auto found = byName.find(name);
    return found == byName.end() ? std::nullopt : std::optional(found->second);
}
