#pragma once

#include "game/frame/player_records.h"

#include <span>

namespace Korvane {
// clang-format off
/// The values of a player and of the player's weapons that gear can change.
enum class GearStat {
    None,

    // Gear changes these values by a share: -0.1 makes them a tenth lower.
    Damage, Spread, ReloadTime,
    MaxAmmo,                   // maximum of the reserve ammo, and the reserve ammo at the start of a life
    PickupAmmo, MoveSpeed, LeapSpeed, MaxStamina, StaminaRecovery,
    ExtraHealingItems,         // added to `HealingItemCount`, as a share of it
    DetectTime,                // how long guards and cameras need to notice the player
    RespawnTime, EXP,
    // Damage that the player takes:
    ExplosionDamageTaken,      // from explosions
    FlameDamageTaken,          // from hits by flames
    BurningDamageTaken,        // while the player burns
    PenetratingDamageTaken,    // from shots that have gone through others before
    DamageTakenReloading, DamageTakenLeaping,
    DamageTaken,               // always
    // Ammo and protection:
    VestAmmo,                  // only the maximum of the reserve ammo
    Absorption,                // the share of a hit that this armor absorbs, 0 to 1: the value itself, not a change
    Shield,                    // the share of a hit that this shield absorbs, 0 to 1: the value itself, not a change
    FlameDamageBehindShield,    // damage by flames that gets past the shield

    // Gear adds a number to these values.
    Health, Armor, Grenades,
    Dodge,                     // chance in percent to take no damage from a hit
    CriticalHit,               // chance in percent that a shot is critical
    StoppingPower,
    HealthRegeneration, ArmorRegeneration,    // points a second
    ArmorIgnoreChance,         // chance in percent that a hit doesn't damage the armor
    // Values of the item itself, not changes:
    HealthPerHealingItem,      // hit points that a healing item restores
    HealingItemCount,
    StunShieldCooldown,        // seconds between two uses of the stun shield
};
// clang-format on

struct GearEffect {
    GearStat Stat = GearStat::None;
    float Change = 0;
    /// The number in the item's description: the change without its sign. A share is converted to percent.
    float DisplayValue() const;
};

/// The effects of an item that the player wears or carries. Its description shows them in the same order.
struct GearEntry {
    Equipment Item;    // for character gadgets, the item of level 1; the other levels have the same effects
    GearEffect Effects[4];
};
/// Returns null for items without effects.
const GearEntry* FindGear(Equipment item);

/// Returns the change of `stat` by this item: a share or a number, as `GearStat` says. 0 if there is none.
float GearBonusOf(Equipment item, GearStat stat);
/// Returns the changes of `stat` by the items of the loadout, one for each item that changes it. There is one slot for character
/// gadgets of each level. In the slot of another level, a gadget has no effect.
std::vector<float> GearBonusesOf(const PerkEquipment& loadout, GearStat stat);
}
