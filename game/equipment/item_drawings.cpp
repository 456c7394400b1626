#include "game/equipment/item_drawings.h"

#include "game/equipment/item_table.h"

namespace Korvane {
namespace {
/// Returns the name of the item's drawing without its folder: "glock17" for "Weapon_Glock17".
std::string ShortDrawingName(const ItemEntry& item)
{
    std::string name(item.Name.substr(item.Name.find('_') + 1));
    const bool endsWithLevel = item.Level > 0;
    if (endsWithLevel)
        name.pop_back();    // all levels share a drawing
    if (name.ends_with("AmmoBoxHMG"))
        name.erase(name.rfind("HMG"));    // has the same drawing as the ammo box without "HMG"
    return DrawingName(name);
}
}

std::string DrawingName(std::string_view name)
{
    std::string result(name);
    std::ranges::transform(result, result.begin(), [](char letter) { return static_cast<char>(std::tolower(letter)); });
    return result;
}

Drawing WornDrawing(const ItemEntry& item) { return Drawing("gear/" + DrawingName(item.Name)); }

/// Returns the drawing for lists and slots. Clothes, weapons, and gadgets that are visible on a weapon look as in battle. All other items
/// have an icon.
Drawing ItemIcon(const ItemEntry& item)
{
    switch (item.Kind) {
    case ItemKind::Hat:
    case ItemKind::Back:
    case ItemKind::Chest: return WornDrawing(item);
    case ItemKind::Weapon: return InHandDrawing(item);
    case ItemKind::WeaponGadget: {
        const std::string onWeapon = "attachments/" + ShortDrawingName(item);
        if (Drawing::Exists(onWeapon))
            return Drawing(onWeapon);
        break;    // the gadget isn't visible on a weapon
    }
    default: break;
    }
    return Drawing("icons/" + ShortDrawingName(item));
}

std::string InHandDrawingName(const ItemEntry& item)
{
    return (item.Kind == ItemKind::Weapon ? "weapons/" : "icons/") + ShortDrawingName(item);
}

Drawing InHandDrawing(const ItemEntry& item) { return Drawing(InHandDrawingName(item)); }
}
