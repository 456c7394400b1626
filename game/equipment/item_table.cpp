#include "game/equipment/item_table.h"

#include "engine/core/error.h"
#include "game/equipment/gadget_fits.h"

namespace Korvane {
namespace {
constexpr int Shared = 3000;    // cash

constexpr ItemPrice Cash(int cash) { return {cash}; }
constexpr ItemPrice Cash(ItemPrice price) { return price; }
constexpr ItemPrice Gold(int worth) { return {worth, true}; }

enum class Mark { New, Launcher };
using enum Mark;
using enum PerkType;

constexpr void Set(ItemMarks& marks, Mark mark) { (mark == New ? marks.IsNew : marks.IsLauncher) = true; }
constexpr void Set(ItemMarks& marks, PerkType perk) { marks.PerkBits |= 1u << static_cast<int>(perk); }
constexpr ItemMarks Marks(auto... all)
{
    ItemMarks marks;
    (Set(marks, all), ...);
    return marks;
}

constexpr Item Table[] = {
    {.Value = Equipment::None, .Name = "None", .Kind = ItemKind::None},
#define WEAPON(number, name, type, price, gadgets, text, ...)                                                         \
    {.Value = Equipment::Weapon_##name,                                                                               \
     .Name = "Weapon_" #name,                                                                                         \
     .Kind = ItemKind::Weapon,                                                                                        \
     .Price = Cash(price),                                                                                            \
     .Type = Weapon::WeaponType::type,                                                                                \
     .Gadgets = GadgetFits::gadgets,                                                                                  \
     .Text = #text, .DescribedBy = #text,                                                                              \
     .Marks = Marks(__VA_ARGS__)},
#define GADGET(number, name, position, price, text, description, ...)                                                 \
    {.Value = Equipment::WeaponGadget_##name,                                                                         \
     .Name = "WeaponGadget_" #name,                                                                                   \
     .Kind = ItemKind::WeaponGadget,                                                                                  \
     .Price = Cash(price),                                                                                            \
     .Position = Weapon::WeaponAttachmentPosition::position,                                                          \
     .Text = #text, .DescribedBy = #description,                                                                       \
     .Marks = Marks(__VA_ARGS__)},
#define GEAR(number, kind, name, price, text, ...)                                                                    \
    {.Value = Equipment::kind##_##name,                                                                               \
     .Name = #kind "_" #name,                                                                                         \
     .Kind = ItemKind::kind,                                                                                          \
     .Price = Cash(price),                                                                                            \
     .Text = #text, .DescribedBy = #text,                                                                              \
     .Marks = Marks(__VA_ARGS__)},
#define LEVEL(level, name, price, text)                                                                               \
    {.Value = Equipment::CharacterGadget_##name##level,                                                               \
     .Name = "CharacterGadget_" #name #level,                                                                         \
     .Kind = ItemKind::CharacterGadget,                                                                               \
     .Price = price,                                                                                                  \
     .Level = level,                                                                                                  \
     .Text = #text, .DescribedBy = #text},
#define CHARACTER_GADGET(number, name, cash1, gold1, cash2, cash3, text)                                              \
    LEVEL(1, name, (ItemPrice{cash1, false, gold1}), text)                                                            \
    LEVEL(2, name, Gold(cash2), text)                                                                                 \
    LEVEL(3, name, Gold(cash3), text)                                                                                 \
    LEVEL(4, name, Gold(cash3), text)
#define UNSOLD(number, kind, name)                                                                                    \
    {.Value = Equipment::kind##_##name, .Name = #kind "_" #name, .Kind = ItemKind::kind, .IsSold = false},
#include "game/equipment/items.inc"
};
}

std::span<const Item> Items() { return Table; }

const Item* FindItem(Equipment item)
{
    static const auto byValue = [] {
        std::unordered_map<Equipment, const Item*> result;
        for (const Item& entry : Table)
            result.emplace(entry.Value, &entry);
        return result;
    }();
    const auto found = byValue.find(item);
    return found == byValue.end() ? nullptr : found->second;
}

const Item& GetSoldItem(Equipment item)
{
    const Item* entry = FindItem(item);
    if (!entry || !entry->IsSold)
        throw Error("Not in the equipment screen: " + EnumName(item));
    return *entry;
}
}

template <>
std::string EnumName(Korvane::Equipment item)
{
    const auto* entry = Korvane::FindItem(item);
    return entry ? std::string(entry->Name) : std::to_string(static_cast<int32_t>(item));
}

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
