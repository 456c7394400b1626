#pragma once

#include "game/frame/perk_data.h"
#include "game/kinds/weapon_type.h"

#include <span>
#include <string>
#include <vector>

namespace Korvane {
// clang-format off
/// The values that a perk can change. Some only have an effect in `PerkEntry::Effects`, others only in `PerkEntry::Privilege`.
/// `perk_table_test.cpp` finds effects in the wrong place.
enum class PerkStat {
    None,

    // Perks change these values by a share: -0.1 makes them a tenth lower.

    // Only for perk weapons, those that the perk is made for (`WeaponBase::IsPerkWeapon`):
    Damage, ReloadTime, Spread, Range, PenetrationDamage, PickupAmmo,
    FireRate,                // the time between two shots
    CloseDamage,             // damage to close targets; the bonus falls with the distance, to 0 at `MaxWeaponRange`
    PointBlankDamage,        // damage to targets up to 7.5 units away
    ObjectDamage,            // damage to obstacles and vehicles
    MarkedDamage,            // damage to targets that `BaseCharacterController::TryMarkForMoreDamage` has marked
    HeatDamage,              // damage; the bonus grows by this share with each shot since the last reload
    MaxHeatDamage,           // the limit for the bonus of `HeatDamage`

    // The player:
    MaxAmmo,                 // maximum of the reserve ammo, for all weapons
    HandgunAmmo,             // ammo of handguns at the start of a life
    BurningDamage,           // damage by fires that the player lights
    MoveSpeed,
    TacticalSprintDrain,             // stamina that tactical sprints take
    ExtraHealingItems,       // additional healing items, as a share of the normal number
    Healing,                 // hit points that the player's items and healing weapons restore
    GrenadeHealing,          // hit points that the player's healing grenades restore
    OverHeal,                // how far the player can heal others beyond their maximum health, as a share of it
    TotalHealth, TotalArmor,    // maximum health and armor, including most other bonuses
    Absorption,              // added to the share of a hit that the armor absorbs
    Shield,                  // added to the share of a hit that the shield absorbs
    // Damage that the player takes:
    DamageTakenLeaping, DamageTakenStanding,
    FlameDamageTaken,        // from hits by flames
    BurningDamageTaken,      // while the player burns
    // Rewards and supplies of the player:
    StealthEXP,              // EXP for a match in which no guard noticed the players
    SupplyCooldown,          // the time until the player can deploy the next supply
    SupplyRefillTime,        // the time until a used supply is replaced

    // Other characters:
    DetectTime,              // how long guards and cameras need to notice the player
    SentryDamage,            // of the player's sentry gun
    SentryCooldown,          // the time until the player can deploy or take back the sentry gun again
    BoxAmmo,                 // ammo that the player's ammo boxes give
    AllyDamage, AllyReloadTime,    // of the player's escort
    AllyStumbleResistance,    // the share of hits that can't make the escort stumble
    AllyRespawnTime,         // the time until a dead escort is replaced
    BoostDamage, BoostResistance,    // boosts of the characters that the player heals: damage dealt, and damage avoided
    TeamHealth, TeamArmor,    // of all players in the room; 1 is 100 points
    TeamDamage,              // damage by the weapons of all players in the room
    TeamDamageTaken,         // damage that all players in the room take
    TeamRespawnTime, TeamEXP,

    // Only separates the two groups: no effect has this value.
    EndOfShares,

    // Perks add a number to these values.

    Penetration, StoppingPower,
    Health,
    HealthRegeneration,      // points a second
    Armor,                   // both `StartingArmor` and `MaxArmor`
    StartingArmor, MaxArmor,
    Grenades,
    Dodge,                   // chance in percent to take no damage from a hit
    Supplies,                // number of supplies that the player can deploy
    OffensiveGrenades,
    MaxDamagePerHit,         // the highest damage of a hit on the player; 0: no limit
    MaxWeaponRange,                // the longest range of the player's weapons, in units; 0: no limit
    ArmorIgnoreChance,       // chance in percent that a hit doesn't damage the armor
    DoublePelletsChance,     // chance in percent that a shot has twice as many pellets
    InfernoChance,           // chance in percent that an enemy whom the player kills with flames explodes
    InfernoDamage, InfernoRadius,    // of the explosion that `InfernoChance` causes
    HealthPerKill, ArmorPerKill,
    OverHealFadePerSecond,    // health above the maximum that is lost each second
    HealingEXP,              // EXP for healing another player
    PickupEXP,               // EXP for each armor and medikit that the player picks up
    SentryPenetration, SentryHealth,
    SentryRepair,            // health that the sentry gun gets each second
    HealthOnSentryLoss, ArmorOnSentryLoss,    // health and armor that the player gets when the sentry gun is destroyed
    AllyPenetration, AllyHealth,
    BoostPenetration,        // for the characters that the player heals
    BoostSeconds,            // duration of all boosts
    TeamGrenades,
    TeamReloadSeconds,       // added to the reload time of all players in the room
};
// clang-format on

struct PerkEffect {
    PerkStat Stat = PerkStat::None;
    float Change = 0;        // for each level of the perk; in privileges, in tiers and with `IsFixed`, the whole change
    bool IsFixed = false;    // the change is the same at all levels
    /// The number in the description for level 1: the change without its sign. A share is converted to percent.
    float DisplayValue() const;
};

/// Texts of a perk in the current language. Both descriptions contain placeholders such as {0} for numbers.
struct PerkTexts {
    const std::string* Name;
    const std::string* Description;
    const std::string* PrivilegeName;
    const std::string* PrivilegeDescription;
};

struct PerkEntry {
    PerkType Perk;
    PerkTexts Words;
    std::vector<Weapon::WeaponType> Weapons;    // the types that the perk is made for; the shop shows them first
    /// The numbers of these effects replace the placeholders {0}, {1} and so on of the perk's description, in this order. Effects that the
    /// description doesn't mention come last.
    std::vector<PerkEffect> Effects;
    /// Additional effects for players with the highest level and tier. Their numbers replace the placeholders of
    /// the privilege's description.
    std::vector<PerkEffect> Privilege;
};
/// Returns null if `perk` isn't one of the enumerators.
const PerkEntry* FindPerk(PerkType perk);

/// Returns the change of `stat` by the perk at its current level, without the privilege: a share or a number, as `PerkStat` says. 0 if
/// there is none.
float PerkChange(const PerkData& perk, PerkStat stat);
/// Returns `value` after all changes by the perk, each of them by a share of the value so far.
float WithPerk(const PerkData& perk, PerkStat stat, float value);
/// Returns the change of `stat` by the privilege of this perk. The caller must check whether the player has the privilege.
float PrivilegeChange(PerkType perk, PerkStat stat);

/// Returns the effects of the tiers, one for each tier. They are the same for all perks.
std::span<const PerkEffect> TierEffects();
/// Returns the change of `stat` by all tiers up to `tier`.
float TierChange(int tier, PerkStat stat);

/// Returns the numbers that replace the placeholders in the perk's description.
std::vector<std::string> PerkNumbers(const PerkData& perk);
/// Returns the numbers that replace the placeholders in the description of the perk's privilege.
std::vector<std::string> PrivilegeNumbers(PerkType perk);
}
