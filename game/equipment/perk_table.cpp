#include "game/equipment/perk_table.h"

#include "engine/core/text_format.h"
#include "game/frame/language_manager.h"

#include <algorithm>
#include <cmath>

namespace Korvane {
namespace {
using enum PerkStat;
using enum Weapon::WeaponType;
constexpr bool Fixed = true;
constexpr const auto& Texts = LanguageManager::Data().perk;
constexpr const auto& Privileges = LanguageManager::Data().Privilege;

// The numbers in a row change the player's stats. If a perk can do more than that, the comment beside it says what, and names the code. A
// perk improves its perk weapons: those of the types in its row, and those that `WeaponBase::IsPerkWeapon` adds.
// `EquipmentRules::MayCarry` decides which weapons a player with the perk may carry.
// clang-format off
const PerkEntry Perks[] = {
    {PerkType::Gunslinger,
     {&Texts.gunslinger, &Texts.gunslingerEffect, &Privileges.StoppingPower, &Privileges.GunslingerPrivilegeDescription},
     {Pistol, Revolver, MachinePistol},
     {{Damage, 0.014f}, {StoppingPower, 15, Fixed}, {ReloadTime, -0.005f}, {FireRate, -0.003f}, {Penetration, 0.08f},
      {PenetrationDamage, 0.003f}, {PickupAmmo, 0.01f}, {HandgunAmmo, 0.5f, Fixed}},
     {{Damage, 0.3f}, {Penetration, 1}, {PenetrationDamage, 0.15f}}},

    {PerkType::Juggernaut,
     {&Texts.juggernaut, &Texts.juggernautEffect, &Privileges.AdvancedArmor, &Privileges.JuggernautPrivilegeDescription},
     {HeavyWeapon},
     {{Health, 14}, {HealthRegeneration, 0.25f}, {StartingArmor, 1.5f}, {MoveSpeed, -0.1f, Fixed}, {Absorption, 0.2f, Fixed},
      {MaxDamagePerHit, 25, Fixed}, {Damage, 0.01f}, {ReloadTime, -0.01f}, {MaxArmor, 14}, {PickupEXP, 2, Fixed}},
     {{TotalHealth, 0.5f}, {TotalArmor, 0.5f}, {ArmorIgnoreChance, 30}}},

    {PerkType::Rifleman,
     {&Texts.rifleman, &Texts.riflemanEffect, &Privileges.DuplexRounds, &Privileges.RiflemanPrivilegeDescription},
     {AssaultRifle},
     {{Damage, 0.01f}, {ReloadTime, -0.008f}, {TacticalSprintDrain, -0.004f}},
     {{DoublePelletsChance, 25}}},

    {PerkType::Shotgunner,
     {&Texts.shotgunner, &Texts.shotgunnerEffect, &Privileges.Devastator, &Privileges.ShotgunnerPrivilegeDescription},
     {Shotgun},
     {{Damage, 0.3f, Fixed}, {Damage, 0.014f}, {FireRate, -0.003f}, {ReloadTime, -0.005f}, {Penetration, 0.08f}, {Health, 100, Fixed}},
     {{Health, 100}, {PointBlankDamage, 0.2f}, {ObjectDamage, 0.25f}}},

    {PerkType::AssaultRecon,
     {&Texts.assaultRecon, &Texts.assaultReconEffect, &Privileges.ArmorPiercingRounds, &Privileges.AssaultReconPrivilegeDescription},
     {SMG, MachinePistol},
     {{Damage, 0.008f}, {Penetration, 0.08f}, {DamageTakenLeaping, -0.015f}, {MoveSpeed, 0.15f, Fixed}, {Dodge, 30, Fixed}},
     {{PenetrationDamage, 0.3f}}},

    {PerkType::MachineGunner,
     {&Texts.machineGunner, &Texts.machineGunnerEffect, &Privileges.Overheat, &Privileges.MachineGunnerPrivilegeDescription},
     {LMG},
     {{Damage, 0.007f}, {Spread, -0.005f}, {ReloadTime, -0.008f}, {DamageTakenStanding, -0.014f}},
     {{HeatDamage, 0.01f}, {MaxHeatDamage, 0.2f}}},

    {PerkType::Specialist,    // all weapons are perk weapons; the secondary weapon starts with full ammo (`PlayerController::EquipLoadout`)
     {&Texts.specialist, &Texts.specialistEffect, &Privileges.JackOfAllTrades, &Privileges.SpecialistPrivilegeDescription},
     {},
     {{Damage, 0.003f}, {ReloadTime, -0.01f}, {Health, 1.5f}, {MoveSpeed, 0.0025f}, {Grenades, 3, Fixed}, {Armor, 1.5f}},
     {{Damage, 0.2f}, {Penetration, 1}, {PenetrationDamage, 0.2f}}},

    {PerkType::Demolition,    // weapons with explosive ammo are perk weapons, too
     {&Texts.demolition, &Texts.demolitionEffect, &Privileges.MadBomber, &Privileges.DemolitionPrivilegeDescription},
     {GrenadeLauncher, RocketLauncher},
     {{Damage, 0.01f}, {ReloadTime, -0.005f}, {Penetration, 0.1f}, {PenetrationDamage, 0.005f}, {PickupAmmo, 0.01f}, {Grenades, 4, Fixed}},
     {{Penetration, 10}, {PenetrationDamage, 0.2f}, {ReloadTime, -0.15f}}},

    {PerkType::Marksman,
     {&Texts.marksman, &Texts.marksmanEffect, &Privileges.BleedingEdge, &Privileges.MarksmanPrivilegeDescription},
     {DMR},
     {{Damage, 0.008f}, {ReloadTime, -0.003f}, {PenetrationDamage, 0.003f}, {PickupAmmo, 0.015f}},
     {{MarkedDamage, 1}}},

    {PerkType::CombatSniper,
     {&Texts.combatSniper, &Texts.combatSniperEffect, &Privileges.FastAction, &Privileges.CombatSniperPrivilegeDescription},
     {SniperRifle},
     {{Damage, 0.007f}, {Range, 0.005f}, {FireRate, -0.003f}, {ReloadTime, -0.003f}, {Penetration, 0.1f}, {PenetrationDamage, 0.002f}},
     {{FireRate, -0.2f}}},

    {PerkType::Pyromaniac,    // weapons with incendiary ammo are perk weapons, too
     {&Texts.pyromaniac, &Texts.pyromaniacEffect, &Privileges.Inferno, &Privileges.PyromaniacPrivilegeDescription},
     {FlameWeapon},
     {{Damage, 0.007f}, {ReloadTime, -0.005f}, {Penetration, 0.06f}, {BurningDamage, 0.06f}, {FlameDamageTaken, -0.9f, Fixed},
      {BurningDamageTaken, -1, Fixed}},
     {{BurningDamage, 0.75f}, {InfernoChance, 15}, {InfernoDamage, 200}, {InfernoRadius, 7.5f}}},

    {PerkType::Technician,    // deploys a sentry gun (`SentryGunAbility`)
     {&Texts.Technician, &Texts.TechnicianEffect, &Privileges.PartnersInWar, &Privileges.TechnicianPrivilegeDescription},
     {},
     {{SentryDamage, 0.03f}, {SentryPenetration, 0.1f}, {SentryHealth, 20}, {SentryRepair, 1}},
     {{SentryCooldown, -0.5f}, {HealthOnSentryLoss, 75}, {ArmorOnSentryLoss, 75}}},

    {PerkType::Infiltrator,    // silenced weapons are perk weapons; the privilege is in `HumanoidStealthCharacter::HandleHit`
     {&Texts.Infiltrator, &Texts.InfiltratorEffect, &Privileges.Hitman, &Privileges.InfiltratorPrivilegeDescription},
     {},
     {{Damage, 0.004f}, {ReloadTime, -0.004f}, {PenetrationDamage, 0.005f}, {MoveSpeed, 0.003f}, {Grenades, 2, Fixed},
      {ExtraHealingItems, 0.5f, Fixed}, {DetectTime, 0.3f, Fixed}, {StealthEXP, 0.5f, Fixed}},
     {}},

    {PerkType::FieldMedic,    // deploys medic bags (`DeployableSupplies`); the grenades heal
     {&Texts.FieldMedic, &Texts.FieldMedicEffect, &Privileges.Overheal, &Privileges.FieldMedicPrivilegeDescription},
     {HealingWeapon},
     {{Health, 2}, {Armor, 2}, {Healing, 0.1f}, {HealthRegeneration, 0.2f}, {Grenades, 6, Fixed}, {ExtraHealingItems, 4, Fixed},
      {MoveSpeed, 0.15f, Fixed}, {GrenadeHealing, 0.1f}, {HealingEXP, 1, Fixed}},
     {{OverHeal, 1}, {OverHealFadePerSecond, 1}}},

    {PerkType::Support,    // deploys ammo boxes (`DeployableSupplies`)
     {&Texts.Support, &Texts.SupportEffect, &Privileges.AdvancedResupplyPackage, &Privileges.SupportPrivilegeDescription},
     {},
     {{Health, 2}, {Armor, 2}, {MaxAmmo, 1, Fixed}, {Grenades, 2, Fixed}, {Supplies, 0.06f}, {SupplyCooldown, -0.015f},
      {SupplyRefillTime, -0.01f}},
     {{BoxAmmo, 0.8f}}},

    {PerkType::CQCSpecialist,    // all weapons that don't launch projectiles are perk weapons; no weapon reaches farther than `MaxWeaponRange`
     {&Texts.CQCSpecialist, &Texts.CQCSpecialistEffect, &Privileges.HardToKill, &Privileges.CQCSpecialistPrivilegeDescription},
     {},
     {{Health, 9}, {Armor, 9}, {MoveSpeed, 0.1f, Fixed}, {CloseDamage, 0.04f}, {Penetration, 0.06f}, {ReloadTime, -0.005f},
      {MaxWeaponRange, 15, Fixed}},
     {{HealthPerKill, 10}, {ArmorPerKill, 10}}},

    {PerkType::Shield,    // carries a shield (`ShieldAbility`), which also stops shots from penetrating (`WeaponBase::FireRay`)
     {&Texts.Shield, &Texts.ShieldEffect, &Privileges.TacticalTitaniumShield, &Privileges.ShieldPrivilegeDescription},
     {Pistol, Revolver, MachinePistol},
     {{Health, 5}, {Armor, 5}, {Shield, 0.008f}, {Damage, 0.01f}, {Penetration, 0.06f}, {ReloadTime, -0.01f}, {StoppingPower, 0.4f}},
     {{Shield, 0.2f}}},

    {PerkType::Corpsman,    // all weapons are perk weapons; deploys medikits (`DeployableSupplies`)
     {&Texts.Corpsman, &Texts.CorpsmanEffect, &Privileges.MetabolicCombatBooster, &Privileges.CorpsmanPrivilegeDescription},
     {HealingWeapon},
     {{Health, 3}, {Armor, 3}, {Healing, 0.05f}, {HealthRegeneration, 0.1f}, {MoveSpeed, 0.1f, Fixed}, {Grenades, 3, Fixed},
      {Damage, 0.003f}, {Supplies, 4, Fixed}, {Supplies, 0.08f}, {ReloadTime, -0.003f}, {StoppingPower, 0.3f}, {GrenadeHealing, 0.1f}},
     {{BoostDamage, 0.2f}, {BoostPenetration, 1}, {BoostResistance, 0.2f}, {BoostSeconds, 4}}},

    {PerkType::FieldOfficer,    // has an escort; the privilege adds a second one, to which the last row applies (`EscortingAllies`)
     {&Texts.FieldOfficer, &Texts.FieldOfficerEffect, &Privileges.FireTeam, &Privileges.FieldOfficerPrivilegeDescription},
     {},
     {{AllyHealth, 8}, {AllyDamage, 0.008f}, {AllyReloadTime, -0.008f}, {AllyPenetration, 0.06f},
      {AllyStumbleResistance, 0.01f}, {AllyRespawnTime, -0.01f}},
     {{AllyHealth, 750}, {AllyDamage, 0.5f}, {AllyReloadTime, -0.5f}, {AllyPenetration, 2}}},

    {PerkType::Grenadier,    // throws `OffensiveGrenades`; the privilege is in `ThrowingExplosiveGrenade::AffectTargets`
     {&Texts.Grenadier, &Texts.GrenadierEffect, &Privileges.Shockwave, &Privileges.GrenadierPrivilegeDescription},
     {GrenadeLauncher},
     {{Damage, 0.005f}, {ReloadTime, -0.005f}, {Grenades, 2, Fixed}, {OffensiveGrenades, 2, Fixed},
      {OffensiveGrenades, 0.1f}, {SupplyRefillTime, -0.005f}},
     {}},

    {PerkType::Tactician,
     {&Texts.Tactician, &Texts.TacticianEffect, &Privileges.DrillSergeant, &Privileges.TacticianPrivilegeDescription},
     {},
     {{TeamHealth, 0.015f}, {TeamArmor, 0.015f}, {TeamDamage, 0.002f}, {TeamReloadSeconds, -0.003f}, {TeamGrenades, 1, Fixed},
      {TeamRespawnTime, -0.003f}},
     {{TeamDamageTaken, -0.15f}, {TeamEXP, 0.5f}}},    // only `TeamEXP` needs the privilege: every tactician protects the team

    {PerkType::HeavyWeapon,
     {&Texts.HeavyWeapon, &Texts.HeavyWeaponEffect, &Privileges.DoubleTrouble, &Privileges.HeavyWeaponPrivilegeDescription},
     {HeavyWeapon},
     {{Damage, 0.02f}, {ReloadTime, -0.008f}, {Spread, -0.01f}, {Penetration, 0.06f}, {PenetrationDamage, 0.003f},
      {MoveSpeed, -0.2f, Fixed}},
     {}},
};
// clang-format on
static_assert(std::size(Perks) == EnumCount<PerkType>(), "each perk needs its block");

constexpr PerkEffect Tiers[] = {{Health, 50}, {Armor, 50}, {Damage, 0.15f}, {ReloadTime, -0.15f}, {Dodge, 10}};

/// Returns how many times the change of the effect counts at this level.
float LevelFactor(const PerkEffect& effect, int level) { return effect.IsFixed ? 1 : static_cast<float>(level); }

/// Adds up the changes that these effects make to `stat` at this level. Returns 0 if none of them changes it.
float SumOfChanges(std::span<const PerkEffect> effects, PerkStat stat, int level = 1)
{
    float sum = 0;
    for (const auto& effect : effects) {
        if (effect.Stat == stat)
            sum += effect.Change * LevelFactor(effect, level);
    }
    return sum;
}

/// Returns a value as text. Most have one decimal place. Values that the game itself rounds to whole numbers are rounded in the same way.
std::string RoundedText(PerkStat stat, float value)
{
    const auto number = static_cast<double>(value);
    switch (stat) {
    case StoppingPower:
    case DamageTakenStanding:
    case SupplyCooldown:
    case Supplies: return NumberText(std::nearbyint(number));
    case Health:
    case OffensiveGrenades: {
        constexpr double inaccuracy = 1e-4;    // ten levels with 0.1 each must give 1, not 0
        return NumberText(std::floor(number + inaccuracy));
    }
    case TeamReloadSeconds:
        // Not rounded, because each level changes the value by only some thousandths of a second. `number` would show too many digits.
        return NumberText(value);
    default: return NumberText(std::nearbyint(number * 10) / 10);
    }
}

/// Adds up the numbers that a description shows for the effects on `stat` at this level.
float SumOfDisplayValues(std::span<const PerkEffect> effects, PerkStat stat, int level)
{
    float sum = 0;
    for (const auto& effect : effects) {
        if (effect.Stat == stat)
            sum += effect.DisplayValue() * LevelFactor(effect, level);
    }
    return sum;
}

/// Returns the numbers for the placeholders of a description: one for each `PerkStat` that the effects change.
std::vector<std::string> NumbersOf(std::span<const PerkEffect> effects, int level = 1)
{
    std::vector<PerkStat> stats;
    for (const auto& effect : effects) {
        const bool isListed = std::ranges::find(stats, effect.Stat) != stats.end();
        if (!isListed)
            stats.push_back(effect.Stat);
    }
    std::vector<std::string> numbers;
    for (const PerkStat stat : stats)
        numbers.push_back(RoundedText(stat, SumOfDisplayValues(effects, stat, level)));
    return numbers;
}
}

float PerkEffect::DisplayValue() const
{
    const bool isShare = Stat < EndOfShares;
    return std::abs(Change) * (isShare ? 100 : 1);
}

const PerkEntry* FindPerk(PerkType perk)
{
    const auto* entry = std::ranges::find(Perks, perk, &PerkEntry::Perk);
    return entry == std::end(Perks) ? nullptr : entry;
}

float PerkChange(const PerkData& perk, PerkStat stat)
{
    const auto* entry = FindPerk(perk.perkType);
    return entry ? SumOfChanges(entry->Effects, stat, perk.level) : 0;
}

/// Returns `value` after all changes by the perk, each of them by a share of the value so far.
float WithPerk(const PerkData& perk, PerkStat stat, float value)
{
    const auto* entry = FindPerk(perk.perkType);
    if (!entry)
        return value;
    for (const auto& effect : entry->Effects) {
        if (effect.Stat == stat)
            value += value * effect.Change * LevelFactor(effect, perk.level);
    }
    return value;
}

float PrivilegeChange(PerkType perk, PerkStat stat)
{
    const auto* entry = FindPerk(perk);
    return entry ? SumOfChanges(entry->Privilege, stat) : 0;
}

std::span<const PerkEffect> TierEffects() { return Tiers; }

float TierChange(int tier, PerkStat stat)
{
    constexpr int maxTier = std::size(Tiers);
    const auto reachedTiers = TierEffects().first(static_cast<size_t>(std::clamp(tier, 0, maxTier)));
    return SumOfChanges(reachedTiers, stat);
}

std::vector<std::string> PerkNumbers(const PerkData& perk)
{
    const auto* entry = FindPerk(perk.perkType);
    return entry ? NumbersOf(entry->Effects, perk.level) : std::vector<std::string>();
}

std::vector<std::string> PrivilegeNumbers(PerkType perk)
{
    const auto* entry = FindPerk(perk);
    return entry ? NumbersOf(entry->Privilege) : std::vector<std::string>();
}
}
