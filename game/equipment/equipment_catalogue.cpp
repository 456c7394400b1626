#include "game/equipment/equipment_catalogue.h"

#include "engine/core/text_format.h"
#include "game/equipment/description_numbers.h"
#include "game/equipment/item_drawings.h"
#include "game/equipment/item_table.h"
#include "game/frame/game_settings.h"

namespace Korvane::View {
namespace {
constexpr int GreenCost = 1000, RedCost = 2000, OrangeCost = 3000;    // cash
}

int EquipmentInfo::GoldCost() const
{
    return overrideGoldCost > 0 ? overrideGoldCost : GameSettings::GetCashToGold(cost, 1);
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
    info.name = m_Texts(record + std::string(item.Text));
    std::vector<std::string> numbers;
    for (const float number : DescriptionNumbers(item))
        numbers.push_back(NumberText(number));
    info.description = FormatText(m_Texts(record + std::string(item.DescribedBy) + "Description"), numbers);

    if (item.Type != Weapon::WeaponType::Uncategorized)
        info.fitSprite = ItemInHand(item);
    if (item.Kind == ItemKind::CharacterGadget)
        info.overrideGlowSprite = Drawing("icons/glow_orange");
    if (item.Kind == ItemKind::Emotes)
        info.overrideGlowSprite = Drawing("icons/glow_blue");
    return info;
}

Drawing EquipmentCatalogue::GetGlowImage(const EquipmentInfo& equipmentInfo)
{
    if (equipmentInfo.overrideGlowSprite)
        return equipmentInfo.overrideGlowSprite;
    const int cost = equipmentInfo.cost;
    return Drawing(cost >= OrangeCost  ? "icons/glow_orange"
                   : cost >= RedCost   ? "icons/glow_red"
                   : cost >= GreenCost ? "icons/glow_green"
                                       : "icons/glow_blue");
}
}
