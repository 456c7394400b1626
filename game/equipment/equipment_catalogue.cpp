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
// From these prices on, the glow behind an item has this color. Cheaper items have a blue one.
constexpr int GreenCost = 1000, RedCost = 2000, OrangeCost = 3000;    // cash

/// Returns the effects as numbers for the item's description.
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

/// Returns the numbers that replace the placeholders {0}, {1} and so on in the item's description.
std::vector<std::string> DescriptionNumbers(const ItemEntry& item)
{
    if (const auto* gear = FindGear(item.Value))
        return NumbersOf(gear->Effects);
    // `GadgetEntry::Text` is the key of the gadget's name. Some gadgets have no entry of their own: they share the effects and the
    // description of another one.
    const auto gadgets = GadgetTable();
    for (const auto key : {item.NameKey, item.DescriptionKey}) {
        const auto gadget = std::ranges::find(gadgets, key, &GadgetEntry::Text);
        if (gadget != gadgets.end())
            return NumbersOf(gadget->Effects);
    }
    return {};
}
}

int EquipmentInfo::GoldCost() const
{
    constexpr int minGold = 1;
    return overrideGoldCost > 0 ? overrideGoldCost : GameSettings::GetCashToGold(cost, minGold);
}

EquipmentInfo EquipmentCatalogue::GetEquipmentInfo(Equipment equipment) const
{
    const ItemEntry& item = GetSoldItem(equipment);
    EquipmentInfo info;
    info.cost = item.Price.Cash;
    info.overrideGoldCost = item.Price.FixedGold;
    info.goldOnly = item.Price.IsGoldOnly;
    info.sprite = ItemIcon(item);
    if (equipment == Equipment::None) {
        info.name = m_Texts("equipmentView.none");
        return info;
    }

    const std::string record = "equipment.";
    info.name = m_Texts(record + std::string(item.NameKey));
    info.description = FormatText(m_Texts(record + std::string(item.DescriptionKey) + "Description"), DescriptionNumbers(item));

    if (item.Type != Weapon::WeaponType::Uncategorized)
        info.fitSprite = InHandDrawing(item);    // the weapon as soldiers hold it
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
