#include "game/equipment/gear_table.h"

#include "game/equipment/item_table.h"
#include "game/kinds/items.h"

#include <algorithm>
#include <cmath>

namespace Korvane {
namespace {
using Item = Equipment;
using enum GearStat;

constexpr GearEntry Gear[] = {
    {Item::Armor_BallisticHelmet, {{Armor, 50}, {Absorption, 0.5f}}},
    {Item::Armor_LightWeightArmor, {{Armor, 100}, {Absorption, 0.5f}}},
    {Item::Armor_BallisticArmor, {{Armor, 150}, {Absorption, 0.6f}, {MoveSpeed, -0.1f}}},
    {Item::Armor_HeavyArmor, {{Armor, 275}, {Absorption, 0.6f}, {MoveSpeed, -0.2f}}},
    {Item::Armor_AmmoVest, {{Armor, 75}, {Absorption, 0.3f}, {VestAmmo, 0.2f}, {MoveSpeed, -0.1f}}},
    {Item::Armor_GrenadeVest, {{Armor, 50}, {Absorption, 0.2f}, {Grenades, 2}}},
    {Item::Armor_CTHV, {{Armor, 350}, {Absorption, 0.7f}, {MoveSpeed, -0.3f}}},
    {Item::Armor_CombatArmor, {{Armor, 125}, {Absorption, 0.5f}, {VestAmmo, 0.15f}, {MoveSpeed, -0.15f}}},
    {Item::Med_Bandage, {{HealthPerHealingItem, 30}, {HealingItemCount, 6}}},
    {Item::Med_FirstAidKitSmall, {{HealthPerHealingItem, 50}, {HealingItemCount, 4}}},
    {Item::Med_FirstAidKit, {{HealthPerHealingItem, 125}, {HealingItemCount, 2}}},
    {Item::Shield_BallisticShield, {{Shield, 0.3f}}},
    {Item::Shield_LightweightShield, {{Shield, 0.1f}, {MoveSpeed, 0.1f}}},
    {Item::Shield_HeatResistanceShield, {{Shield, 0.2f}, {FlameDamageBehindShield, -0.5f}}},
    {Item::Shield_StunShield, {{Shield, 0.15f}, {StunShieldCooldown, 15}}},
    {Item::CharacterGadget_ExtraHealth1, {{Health, 50}}},
    {Item::CharacterGadget_ExtraArmor1, {{Armor, 50}}},
    {Item::CharacterGadget_ExtraGrenade1, {{Grenades, 1}}},
    {Item::CharacterGadget_ExtraMed1, {{ExtraHealingItems, 0.25f}}},
    {Item::CharacterGadget_ReconBoots1, {{LeapSpeed, 0.05f}, {Dodge, 5}}},
    {Item::CharacterGadget_ExtraAmmo1, {{MaxAmmo, 0.1f}}},
    {Item::CharacterGadget_ReloadBoost1, {{ReloadTime, -0.05f}}},
    {Item::CharacterGadget_BlastProtection1, {{ExplosionDamageTaken, -0.15f}}},
    {Item::CharacterGadget_FlameProtection1, {{FlameDamageTaken, -0.15f}, {BurningDamageTaken, -0.25f}}},
    {Item::CharacterGadget_PenetrateProtection1, {{PenetratingDamageTaken, -0.15f}}},
    {Item::CharacterGadget_LessVisibility1, {{DetectTime, 0.15f}}},
    {Item::CharacterGadget_MoreCriticalHit1, {{CriticalHit, 5}}},
    {Item::CharacterGadget_ReloadProtection1, {{DamageTakenReloading, -0.1f}}},
    {Item::CharacterGadget_ExtraAccuracy1, {{Spread, -0.1f}}},
    {Item::CharacterGadget_ExtraDamage1, {{Damage, 0.05f}}},
    {Item::CharacterGadget_HealthRegeneration1, {{HealthRegeneration, 1}}},
    {Item::CharacterGadget_ArmorRegeneration1, {{ArmorRegeneration, 1}}},
    {Item::CharacterGadget_ExtraArmorDamageIgnore1, {{ArmorIgnoreChance, 5}}},
    {Item::CharacterGadget_MoreAmmoPickup1, {{PickupAmmo, 0.2f}}},
    {Item::CharacterGadget_MoreStoppingPower1, {{StoppingPower, 5}}},
    {Item::CharacterGadget_GlobalDamageResistance1, {{DamageTaken, -0.06f}}},
    {Item::CharacterGadget_MoreEXP1, {{EXP, 0.1f}}},
    {Item::CharacterGadget_FasterRespawn1, {{RespawnTime, -0.075f}}},
    {Item::CharacterGadget_DodgeProtection1, {{DamageTakenLeaping, -0.05f}}},
    {Item::CharacterGadget_MoreStamina1, {{MaxStamina, 0.2f}}},
    {Item::CharacterGadget_StaminaRegeneration1, {{StaminaRecovery, 0.2f}}},
};

/// Returns the level of a character gadget, 1 to 4, or 0 for other items.
int GadgetLevelOf(Equipment item)
{
    const auto* entry = FindItem(item);
    return entry ? entry->Level : 0;
}
}

float GearEffect::DisplayValue() const
{
    const bool isShare = Stat < Health;    // the first stat to which gear adds a number
    return std::abs(Change) * (isShare ? 100 : 1);
}

const GearEntry* FindGear(Equipment item)
{
    // The table lists only level 1 of a character gadget. The numbers of the other levels follow that of level 1.
    const int levelsAboveFirst = std::max(GadgetLevelOf(item) - 1, 0);
    const auto listedItem = static_cast<Equipment>(static_cast<int>(item) - levelsAboveFirst);
    const auto* gear = std::ranges::find(Gear, listedItem, &GearEntry::Item);
    return gear == std::end(Gear) ? nullptr : gear;
}

float GearBonusOf(Equipment item, GearStat stat)
{
    if (const auto* gear = FindGear(item)) {
        for (const auto& effect : gear->Effects) {
            if (effect.Stat == stat)
                return effect.Change;
        }
    }
    return 0;
}

/// Returns the changes of `stat` by the items of the loadout, one for each item that changes it.
std::vector<float> GearBonusesOf(const PerkEquipment& loadout, GearStat stat)
{
    constexpr int NoGadget = 0;
    struct Slot {
        Equipment Item;
        int GadgetLevel;    // character gadgets of another level have no effect in this slot
    };
    const Slot slots[] = {{loadout.CharacterGadget1, 1}, {loadout.CharacterGadget2, 2}, {loadout.CharacterGadget3, 3},
                          {loadout.CharacterGadget4, 4}, {loadout.Armor, NoGadget},     {loadout.DedicatedEquipment, NoGadget},
                          {loadout.Med, NoGadget}};
    std::vector<float> changes;
    for (const auto& slot : slots) {
        const float change = GearBonusOf(slot.Item, stat);
        if (change != 0 && GadgetLevelOf(slot.Item) == slot.GadgetLevel)
            changes.push_back(change);
    }
    return changes;
}
}
