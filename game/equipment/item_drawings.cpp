#include "game/equipment/item_drawings.h"

#include "game/equipment/item_table.h"

namespace Korvane {
namespace {
/// The item's name without its first word.
std::string ShortName(const ItemEntry& item)
{
    std::string name(item.Name.substr(item.Name.find('_') + 1));
    if (item.Level > 0)
        name.pop_back();    // all levels look alike
    if (name.ends_with("AmmoBoxHMG"))
        name.resize(name.size() - 3);
    return DrawingName(name);
}
}

std::string DrawingName(std::string_view name)
{
    std::string result(name);
    std::ranges::transform(result, result.begin(), [](char letter) { return static_cast<char>(std::tolower(letter)); });
    return result;
}

Drawing ItemWorn(const ItemEntry& item) { return Drawing("gear/" + DrawingName(item.Name)); }

Drawing ItemIcon(const ItemEntry& item)
{
    switch (item.Kind) {
    case ItemKind::Hat:
    case ItemKind::Back:
    case ItemKind::Chest: return ItemWorn(item);
    case ItemKind::Weapon: return ItemInHand(item);
    case ItemKind::WeaponGadget:
        if (const std::string mounted = "attachments/" + ShortName(item); Drawing::Exists(mounted))
            return Drawing(mounted);
        break;
    default: break;
    }
    return Drawing("icons/" + ShortName(item));
}

std::string InHandDrawingName(const ItemEntry& item) { return (item.Kind == ItemKind::Weapon ? "weapons/" : "icons/") + ShortName(item); }

Drawing ItemInHand(const ItemEntry& item) { return Drawing(InHandDrawingName(item)); }
}
