#include "game/equipment/equipment_catalogue.h"

#include "engine/core/text_format.h"
#include "game/equipment/gadget_table.h"
#include "game/equipment/gear_table.h"
#include "game/equipment/item_drawings.h"
#include "game/equipment/item_table.h"
#include "game/frame/game_settings.h"
#include "game/kinds/items.h"

namespace Korvane::View {
namespace {
// The lowest prices at which the glow behind an item is green, red or orange. Below `GreenCost`, it is blue.
constexpr int GreenCost = 1000, RedCost = 2000, OrangeCost = 3000;    // cash

/// Returns the numbers that an item's description shows, one for each effect.
template <class Effects>
std::vector<std::string> NumbersOf(const Effects& effects)
{
    std::vector<std::string> numbers;
    for (const auto& effect : effects) {
        if (effect.Change != 0)    // it is 0 in unused places of the array
            numbers.push_back(NumberText(effect.DisplayValue()));
    }
    return numbers;
}

/// Finds a weapon gadget by the key of its name. Returns null for other items.
const GadgetEntry* FindGadget(std::string_view nameKey)
{
    const auto gadgets = GadgetTable();
    const auto found = std::ranges::find(gadgets, nameKey, &GadgetEntry::Text);
    return found == gadgets.end() ? nullptr : &*found;
}

/// Returns the numbers that replace the placeholders {0}, {1} and so on in the item's description.
std::vector<std::string> DescriptionNumbers(const ItemEntry& item)
{
    if (const auto* gear = FindGear(item.Value))
        return NumbersOf(gear->Effects);
    const auto* gadget = FindGadget(item.NameKey);
    if (!gadget)
        gadget = FindGadget(item.DescriptionKey);    // some gadgets share the description and the effects of another one
    return gadget ? NumbersOf(gadget->Effects) : std::vector<std::string>();
}
}

int EquipmentInfo::GoldCost() const
{
    constexpr int minGold = 1;
    return overrideGoldCost > 0 ? overrideGoldCost : GameSettings::GetCashToGold(cost, minGold);
}

/// Returns what the equipment screen shows of an item: its name, description, price and pictures.
EquipmentInfo EquipmentCatalogue::GetEquipmentInfo(Equipment equipment) const
{
    const ItemEntry& item = GetSoldItem(equipment);
    EquipmentInfo info;
    info.cost = item.Price.Cash;
    info.overrideGoldCost = item.Price.FixedGold;    // 0: calculated from the price in cash
    info.goldOnly = item.Price.IsGoldOnly;
    info.sprite = ItemIcon(item);
    const bool isEmptySlot = equipment == Equipment::None;
    if (isEmptySlot) {
        info.name = m_Texts("equipmentView.none");
        return info;
    }

    const std::string keyPrefix = "equipment.";
    info.name = m_Texts(keyPrefix + std::string(item.NameKey));
    const std::string description = m_Texts(keyPrefix + std::string(item.DescriptionKey) + "Description");
    info.description = FormatText(description, DescriptionNumbers(item));

    const bool isHandheldWeapon = item.Type != Weapon::WeaponType::Uncategorized;    // sentry guns are of `ItemKind::Weapon`, too
    if (isHandheldWeapon)
        info.fitSprite = info.sprite;    // the picture for wide frames
    if (item.Kind == ItemKind::CharacterGadget)
        info.overrideGlowSprite = Drawing("icons/glow_orange");
    if (item.Kind == ItemKind::Emotes)
        info.overrideGlowSprite = Drawing("icons/glow_blue");
    return info;
}

/// Returns the glow behind an item's picture. Its color shows how much cash the item costs, unless the item has a glow of its own.
Drawing EquipmentCatalogue::GetGlowImage(const EquipmentInfo& equipmentInfo)
{
    if (equipmentInfo.overrideGlowSprite)
        return equipmentInfo.overrideGlowSprite;
    const int cost = equipmentInfo.cost;
    if (cost >= OrangeCost)
        return Drawing("icons/glow_orange");
    if (cost >= RedCost)
        return Drawing("icons/glow_red");
    return Drawing(cost >= GreenCost ? "icons/glow_green" : "icons/glow_blue");
}
}
