#pragma once

#include "game/frame/perk_data.h"
#include "game/kinds/weapon_type.h"

#include <span>
#include <string>
#include <vector>

namespace Korvane {
/// What a perk can change, for whichever perk has a row of it. Where nobody else is named, it is something of his who has the perk.
/// Some of it only grows with the levels, some only comes with a privilege: a test finds the row that the fight never asks for.
// clang-format off
enum class PerkStat {
    None,

    // By a share: -0.1 is a tenth less.

    // Of the weapons that are his perk's own (`WeaponBase::IsPerkWeapon`).
    Damage, ReloadTime, Spread, Range, PenetrationDamage, PickupAmmo,
    FireRate,           // the time between two shots
    CloseDamage,        // at the muzzle; at his `LongestRange`, which goes with it, nothing is left
    PointBlankDamage,   // within a few units
    ThingsDamage,       // to cover and vehicles
    MarkedDamage,       // to whom he has hit before
    HeatDamage,         // with each shot in a row
    MostHeat,           // of all these shots together

    // Of himself.
    MaxAmmo,
    HandgunAmmo,        // when he begins
    BurningDamage,      // of the fires that he lights
    MoveSpeed, SprintDrain,
    Meds, Healing, GrenadeHealing,
    OverHeal,           // above the maximum of whom he heals
    AllHealth, AllArmor,
    Absorption, Shield,    // what his armour and his shield take of a hit
    HurtsLeaping, HurtsStanding, FlameHurts, BurningHurts,    // the damage that he takes then
    SilentEXP,          // if nobody has noticed him
    SupplyWait,         // between two supplies that he throws down
    SupplyRefill,       // until a used one comes back

    // Of others.
    DetectTime,         // that guards and cameras need
    SentryDamage, SentryWait,
    BoxAmmo,            // in his ammunition boxes
    AllyDamage, AllyReloadTime, AllyBalance, AllyWait,
    BoostDamage, BoostResistance,    // of those whom he heals
    TeamHealth, TeamArmor,           // of 100 points
    TeamDamage, TeamHurts, TeamRespawnTime, TeamEXP,

    // By points. No row has this mark itself: what stands before it is a share.
    Points,

    Penetration, StoppingPower,
    Health, HealthRegeneration,
    Armor,
    StartingArmor, MaxArmor,         // only one of the two
    Grenades, Dodge, Supplies, OffensiveGrenades,
    WorstHit, LongestRange,          // never more than this: points, units
    ArmorIgnores, DoubleShots,       // chances in percent
    Inferno,                         // the chance in percent that whoever dies by his flames explodes
    InfernoDamage, InfernoRadius,
    KillHeals, KillRepairs,
    OverHealFades,                   // a second
    HealingEXP, PickupEXP,
    SentryPenetration, SentryHealth, SentryRepair,
    SentryLeavesHealth, SentryLeavesArmor,    // to him, when it is destroyed
    AllyPenetration, AllyHealth,
    BoostPenetration, BoostSeconds,
    TeamGrenades, TeamReloadSeconds,
};
// clang-format on

/// One number of a perk. It counts once for each level; a fixed one counts once.
struct PerkEffect {
    PerkStat Stat = PerkStat::None;
    float Change = 0;
    bool IsFixed = false;
    /// As a page says it, without its sign: a share in percent.
    float Told() const;
};

/// Where a perk's texts stand, in the language that the player has chosen.
struct PerkWords {
    const std::string *Name, *Page;
    const std::string *PrivilegeName, *PrivilegePage;
};

/// All that a perk is, as far as words and numbers can say it.
struct PerkEntry {
    PerkType Perk;
    PerkWords Words;
    std::vector<Weapon::WeaponType> Weapons;    // its own; the shop shows them first
    /// They fill the places {0}, {1}, ... of its page in this order. What the page leaves out, or says in one number with another,
    /// comes last.
    std::vector<PerkEffect> Effects;
    /// What comes on top at the highest level and tier, for its description likewise. It doesn't grow.
    std::vector<PerkEffect> Privilege;
};
/// Null for a number that is no perk.
const PerkEntry* FindPerk(PerkType perk);

/// What a perk of this level changes; 0 for nothing.
float PerkChange(const PerkData& perk, PerkStat stat);
/// A value with the perk's share of it.
float WithPerk(const PerkData& perk, PerkStat stat, float value);
/// What its privilege changes, for whoever has that.
float PrivilegeChange(PerkType perk, PerkStat stat);

/// What each tier adds, whatever the perk: the first one first.
std::span<const PerkEffect> TierEffects();
float TierChange(int tier, PerkStat stat);

/// What fills the places in the text of a perk's page, and in its privilege's description.
std::vector<std::string> PerkNumbers(const PerkData& perk);
std::vector<std::string> PrivilegeNumbers(PerkType perk);
}
