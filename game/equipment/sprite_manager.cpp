#include "game/equipment/sprite_manager.h"

#include "engine/core/enum_name.h"
#include "game/equipment/item_drawings.h"
#include "game/equipment/item_table.h"

using namespace Korvane;

namespace {
constexpr int GoodPing = 50, NormalPing = 100, BadPing = 150;    // ms

/// "icons/perks/gunslinger"
template <class E>
Drawing IconOf(E value, const std::string& folder, const std::string& kind)
{
    const std::string name = EnumName(value);
    if (!EnumValue<E>(name))
        throw Error("Invalid " + kind + " Type: " + name);
    return Drawing("icons/" + folder + "/" + DrawingName(name));
}
}

Drawing SpriteManager::GetPerkIcon(PerkType type) const { return IconOf(type, "perks", "Perk"); }
Drawing SpriteManager::GetInGamePerkIcon(PerkType type) const { return GetPerkIcon(type); }
Drawing SpriteManager::GetAbilityIcon(AbilityType type) const { return IconOf(type, "abilities", "Ability"); }
Drawing SpriteManager::GetInGameAbilityIcon(AbilityType type) const
{
    return GetAbilityIcon(type);
}

Drawing SpriteManager::GetGrenadeSprite(Equipment grenadeType) const
{
    const ItemEntry* item = FindItem(grenadeType);
    if (!item || item->Kind != ItemKind::Grenade)
        throw Error("Invalid Grenade Type: " + EnumName(grenadeType));
    if (grenadeType == Equipment::Grenade_InfernoExplosion || grenadeType == Equipment::Grenade_ReactiveArmor)
        return {};
    return ItemInHand(*item);
}

Drawing SpriteManager::GetShieldSprite(Equipment shieldType) const
{
    const ItemEntry* item = FindItem(shieldType);
    if (!item || item->Kind != ItemKind::Shield) {
        Log::Error("Invalid Shield Type:" + EnumName(shieldType));
        item = FindItem(Equipment::Shield_BallisticShield);
    }
    return ItemInHand(*item);
}

Drawing SpriteManager::GetPingIcon(int ping) const
{
    if (ping <= GoodPing)
        return Drawing("icons/ping_good");
    if (ping <= NormalPing)
        return Drawing("icons/ping_normal");
    return Drawing(ping <= BadPing ? "icons/ping_bad" : "icons/ping_very_bad");
}
