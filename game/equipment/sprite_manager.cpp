#include "game/equipment/sprite_manager.h"

#include "engine/core/enum_name.h"
#include "engine/core/error.h"
#include "engine/core/log.h"
#include "game/equipment/item_drawings.h"
#include "game/equipment/item_table.h"
#include "game/kinds/items.h"

namespace Korvane {
namespace {
constexpr int MaxGoodPing = 50, MaxNormalPing = 100, MaxBadPing = 150;    // ms

/// Returns the icon of an enumerator, for example "icons/perks/gunslinger". `kind` is for the error message.
template <class E>
Drawing IconOf(E value, const std::string& folder, const std::string& kind)
{
    const std::string name = EnumName(value);
    const bool isEnumerator = EnumValue<E>(name).has_value();    // for other values, `EnumName` has returned a number
    if (!isEnumerator)
        throw Error("Invalid " + kind + " Type: " + name);
    return Drawing("icons/" + folder + "/" + DrawingName(name));
}
}

Drawing SpriteManager::GetPerkIcon(PerkType type) { return IconOf(type, "perks", "Perk"); }
Drawing SpriteManager::GetAbilityIcon(AbilityType type) { return IconOf(type, "abilities", "Ability"); }

/// Returns the drawing of a shield. For an item that isn't a shield, logs an error and returns the ballistic shield.
Drawing SpriteManager::GetShieldSprite(Equipment shieldType)
{
    const ItemEntry* item = FindItem(shieldType);
    if (!item || item->Kind != ItemKind::Shield) {
        Log::Error("Invalid Shield Type:" + EnumName(shieldType));
        item = FindItem(Equipment::Shield_BallisticShield);
    }
    return InHandDrawing(*item);
}

Drawing SpriteManager::GetPingIcon(int ping)
{
    if (ping <= MaxGoodPing)
        return Drawing("icons/ping_good");
    if (ping <= MaxNormalPing)
        return Drawing("icons/ping_normal");
    return Drawing(ping <= MaxBadPing ? "icons/ping_bad" : "icons/ping_very_bad");
}
}
