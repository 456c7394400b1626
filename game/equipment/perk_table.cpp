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

// What a perk does that no number can say is named beside it. What it may carry, `EquipmentRules::MayCarry` decides.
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
      {WorstHit, 25, Fixed}, {Damage, 0.01f}, {ReloadTime, -0.01f}, {MaxArmor, 14}, {PickupEXP, 2, Fixed}},
     {{AllHealth, 0.5f}, {AllArmor, 0.5f}, {ArmorIgnores, 30}}},

    {PerkType::Rifleman,
     {&Texts.rifleman, &Texts.riflemanEffect, &Privileges.DuplexRounds, &Privileges.RiflemanPrivilegeDescription},
     {AssaultRifle},
     {{Damage, 0.01f}, {ReloadTime, -0.008f}, {SprintDrain, -0.004f}},
     {{DoubleShots, 25}}},

    {PerkType::Shotgunner,
     {&Texts.shotgunner, &Texts.shotgunnerEffect, &Privileges.Devastator, &Privileges.ShotgunnerPrivilegeDescription},
     {Shotgun},
     {{Damage, 0.3f, Fixed}, {Damage, 0.014f}, {FireRate, -0.003f}, {ReloadTime, -0.005f}, {Penetration, 0.08f}, {Health, 100, Fixed}},
     {{Health, 100}, {PointBlankDamage, 0.2f}, {ThingsDamage, 0.25f}}},

    {PerkType::AssaultRecon,
     {&Texts.assaultRecon, &Texts.assaultReconEffect, &Privileges.ArmorPiercingRounds, &Privileges.AssaultReconPrivilegeDescription},
     {SMG, MachinePistol},
     {{Damage, 0.008f}, {Penetration, 0.08f}, {HurtsLeaping, -0.015f}, {MoveSpeed, 0.15f, Fixed}, {Dodge, 30, Fixed}},
     {{PenetrationDamage, 0.3f}}},

    {PerkType::MachineGunner,
     {&Texts.machineGunner, &Texts.machineGunnerEffect, &Privileges.Overheat, &Privileges.MachineGunnerPrivilegeDescription},
     {LMG},
     {{Damage, 0.007f}, {Spread, -0.005f}, {ReloadTime, -0.008f}, {HurtsStanding, -0.014f}},
     {{HeatDamage, 0.01f}, {MostHeat, 0.2f}}},

    {PerkType::Specialist,    // his own are all weapons, and the second begins with all its rounds: `PlayerController::TakeWeapons`
     {&Texts.specialist, &Texts.specialistEffect, &Privileges.JackOfAllTrades, &Privileges.SpecialistPrivilegeDescription},
     {},
     {{Damage, 0.003f}, {ReloadTime, -0.01f}, {Health, 1.5f}, {MoveSpeed, 0.0025f}, {Grenades, 3, Fixed}, {Armor, 1.5f}},
     {{Damage, 0.2f}, {Penetration, 1}, {PenetrationDamage, 0.2f}}},

    {PerkType::Demolition,    // his own are explosive rounds, too
     {&Texts.demolition, &Texts.demolitionEffect, &Privileges.MadBomber, &Privileges.DemolitionPrivilegeDescription},
     {GrenadeLauncher, RocketLauncher},
     {{Damage, 0.01f}, {ReloadTime, -0.005f}, {Penetration, 0.1f}, {PenetrationDamage, 0.005f}, {PickupAmmo, 0.01f}, {Grenades, 4, Fixed}},
     {{Penetration, 10}, {PenetrationDamage, 0.2f}, {ReloadTime, -0.15f}}},

    {PerkType::Marksman,
     {&Texts.marksman, &Texts.marksmanEffect, &Privileges.BleedingEdge, &Privileges.MarksmanPrivilegeDescription},
     {DMR},
     {{Damage, 0.008f}, {ReloadTime, -0.003f}, {PenetrationDamage, 0.003f}, {PickupAmmo, 0.015f}},
     {{MarkedDamage, 1}}},    // `BaseCharacterController::MarkBleedingEdge`

    {PerkType::CombatSniper,
     {&Texts.combatSniper, &Texts.combatSniperEffect, &Privileges.FastAction, &Privileges.CombatSniperPrivilegeDescription},
     {SniperRifle},
     {{Damage, 0.007f}, {Range, 0.005f}, {FireRate, -0.003f}, {ReloadTime, -0.003f}, {Penetration, 0.1f}, {PenetrationDamage, 0.002f}},
     {{FireRate, -0.2f}}},

    {PerkType::Pyromaniac,    // his own are incendiary rounds, too
     {&Texts.pyromaniac, &Texts.pyromaniacEffect, &Privileges.Inferno, &Privileges.PyromaniacPrivilegeDescription},
     {FlameWeapon},
     {{Damage, 0.007f}, {ReloadTime, -0.005f}, {Penetration, 0.06f}, {BurningDamage, 0.06f}, {FlameHurts, -0.9f, Fixed},
      {BurningHurts, -1, Fixed}},
     {{BurningDamage, 0.75f}, {Inferno, 15}, {InfernoDamage, 200}, {InfernoRadius, 7.5f}}},

    {PerkType::Technician,    // `SentryGunAbility`
     {&Texts.Technician, &Texts.TechnicianEffect, &Privileges.PartnersInWar, &Privileges.TechnicianPrivilegeDescription},
     {},
     {{SentryDamage, 0.03f}, {SentryPenetration, 0.1f}, {SentryHealth, 20}, {SentryRepair, 1}},
     {{SentryWait, -0.5f}, {SentryLeavesHealth, 75}, {SentryLeavesArmor, 75}}},

    {PerkType::Infiltrator,    // his own are silenced weapons; with the privilege, see `HumanoidStealthCharacter::OnHit`
     {&Texts.Infiltrator, &Texts.InfiltratorEffect, &Privileges.Hitman, &Privileges.InfiltratorPrivilegeDescription},
     {},
     {{Damage, 0.004f}, {ReloadTime, -0.004f}, {PenetrationDamage, 0.005f}, {MoveSpeed, 0.003f}, {Grenades, 2, Fixed}, {Meds, 0.5f, Fixed},
      {DetectTime, 0.3f, Fixed}, {SilentEXP, 0.5f, Fixed}},
     {}},

    {PerkType::FieldMedic,    // `DeployableSupplies`; his grenades heal
     {&Texts.FieldMedic, &Texts.FieldMedicEffect, &Privileges.Overheal, &Privileges.FieldMedicPrivilegeDescription},
     {HealingWeapon},
     {{Health, 2}, {Armor, 2}, {Healing, 0.1f}, {HealthRegeneration, 0.2f}, {Grenades, 6, Fixed}, {Meds, 4, Fixed},
      {MoveSpeed, 0.15f, Fixed}, {GrenadeHealing, 0.1f}, {HealingEXP, 1, Fixed}},
     {{OverHeal, 1}, {OverHealFades, 1}}},

    {PerkType::Support,    // `DeployableSupplies`
     {&Texts.Support, &Texts.SupportEffect, &Privileges.AdvancedResupplyPackage, &Privileges.SupportPrivilegeDescription},
     {},
     {{Health, 2}, {Armor, 2}, {MaxAmmo, 1, Fixed}, {Grenades, 2, Fixed}, {Supplies, 0.06f}, {SupplyWait, -0.015f}, {SupplyRefill, -0.01f}},
     {{BoxAmmo, 0.8f}}},

    {PerkType::CQCSpecialist,    // his own are all weapons that hit at once
     {&Texts.CQCSpecialist, &Texts.CQCSpecialistEffect, &Privileges.HardToKill, &Privileges.CQCSpecialistPrivilegeDescription},
     {},
     {{Health, 9}, {Armor, 9}, {MoveSpeed, 0.1f, Fixed}, {CloseDamage, 0.04f}, {Penetration, 0.06f}, {ReloadTime, -0.005f},
      {LongestRange, 15, Fixed}},
     {{KillHeals, 10}, {KillRepairs, 10}}},

    {PerkType::Shield,    // `ShieldAbility`; no shot goes on behind him
     {&Texts.Shield, &Texts.ShieldEffect, &Privileges.TacticalTitaniumShield, &Privileges.ShieldPrivilegeDescription},
     {Pistol, Revolver, MachinePistol},
     {{Health, 5}, {Armor, 5}, {Shield, 0.008f}, {Damage, 0.01f}, {Penetration, 0.06f}, {ReloadTime, -0.01f}, {StoppingPower, 0.4f}},
     {{Shield, 0.2f}}},

    {PerkType::Corpsman,    // `DeployableSupplies`; his own are all weapons
     {&Texts.Corpsman, &Texts.CorpsmanEffect, &Privileges.MetabolicCombatBooster, &Privileges.CorpsmanPrivilegeDescription},
     {HealingWeapon},
     {{Health, 3}, {Armor, 3}, {Healing, 0.05f}, {HealthRegeneration, 0.1f}, {MoveSpeed, 0.1f, Fixed}, {Grenades, 3, Fixed},
      {Damage, 0.003f}, {Supplies, 4, Fixed}, {Supplies, 0.08f}, {ReloadTime, -0.003f}, {StoppingPower, 0.3f}, {GrenadeHealing, 0.1f}},
     {{BoostDamage, 0.2f}, {BoostPenetration, 1}, {BoostResistance, 0.2f}, {BoostSeconds, 4}}},

    {PerkType::FieldOfficer,    // `EscortingAllies`: one soldier, with the privilege a second one whom only that makes strong
     {&Texts.FieldOfficer, &Texts.FieldOfficerEffect, &Privileges.FireTeam, &Privileges.FieldOfficerPrivilegeDescription},
     {},
     {{AllyHealth, 8}, {AllyDamage, 0.008f}, {AllyReloadTime, -0.008f}, {AllyPenetration, 0.06f}, {AllyBalance, 0.01f}, {AllyWait, -0.01f}},
     {{AllyHealth, 750}, {AllyDamage, 0.5f}, {AllyReloadTime, -0.5f}, {AllyPenetration, 2}}},

    {PerkType::Grenadier,    // `OffensiveGrenades`; with the privilege, see `ThrowingExplosiveGrenade::Burst`
     {&Texts.Grenadier, &Texts.GrenadierEffect, &Privileges.Shockwave, &Privileges.GrenadierPrivilegeDescription},
     {GrenadeLauncher},
     {{Damage, 0.005f}, {ReloadTime, -0.005f}, {Grenades, 2, Fixed}, {OffensiveGrenades, 2, Fixed},
      {OffensiveGrenades, 0.1f}, {SupplyRefill, -0.005f}},
     {}},

    {PerkType::Tactician,
     {&Texts.Tactician, &Texts.TacticianEffect, &Privileges.DrillSergeant, &Privileges.TacticianPrivilegeDescription},
     {},
     {{TeamHealth, 0.015f}, {TeamArmor, 0.015f}, {TeamDamage, 0.002f}, {TeamReloadSeconds, -0.003f}, {TeamGrenades, 1, Fixed},
      {TeamRespawnTime, -0.003f}},
     {{TeamHurts, -0.15f}, {TeamEXP, 0.5f}}},    // the first of them counts without the privilege, too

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

float Times(const PerkEffect& effect, int level) { return effect.IsFixed ? 1 : static_cast<float>(level); }

/// All that these change of it, at a level.
float Sum(std::span<const PerkEffect> effects, PerkStat stat, int level = 1)
{
    float sum = 0;
    for (const auto& effect : effects) {
        if (effect.Stat == stat)
            sum += effect.Change * Times(effect, level);
    }
    return sum;
}

/// Tenths, unless they would say more than the fight knows, or less than a player wants to.
std::string NumberOf(PerkStat stat, float value)
{
    const auto wide = static_cast<double>(value);
    switch (stat) {
    case StoppingPower:
    case HurtsStanding:
    case SupplyWait:
    case Supplies: return NumberText(std::nearbyint(wide));
    case Health:
    case OffensiveGrenades: return NumberText(std::floor(wide + 1e-4));    // 0.1 ten times is 1
    case TeamReloadSeconds: return NumberText(value);                      // a level is worth some thousandths
    default: return NumberText(std::nearbyint(wide * 10) / 10);
    }
}

/// What has several numbers is told once.
std::vector<std::string> NumbersOf(std::span<const PerkEffect> effects, int level = 1)
{
    std::vector<std::string> numbers;
    for (const auto& first : effects) {
        if (&*std::ranges::find(effects, first.Stat, &PerkEffect::Stat) != &first)
            continue;
        float value = 0;
        for (const auto& effect : effects) {
            if (effect.Stat == first.Stat)
                value += effect.Told() * Times(effect, level);
        }
        numbers.push_back(NumberOf(first.Stat, value));
    }
    return numbers;
}
}

float PerkEffect::Told() const { return std::abs(Change) * (Stat < Points ? 100 : 1); }

const PerkEntry* FindPerk(PerkType perk)
{
    const auto* entry = std::ranges::find(Perks, perk, &PerkEntry::Perk);
    return entry == std::end(Perks) ? nullptr : entry;
}

float PerkChange(const PerkData& perk, PerkStat stat)
{
    const auto* entry = FindPerk(perk.perkType);
    return entry ? Sum(entry->Effects, stat, perk.level) : 0;
}

/// The level comes last: `value * PerkChange(...)` would round otherwise, and a match of the same seed would go another way.
float WithPerk(const PerkData& perk, PerkStat stat, float value)
{
    if (const auto* entry = FindPerk(perk.perkType)) {
        for (const auto& effect : entry->Effects) {
            if (effect.Stat == stat)
                value += value * effect.Change * Times(effect, perk.level);
        }
    }
    return value;
}

float PrivilegeChange(PerkType perk, PerkStat stat)
{
    const auto* entry = FindPerk(perk);
    return entry ? Sum(entry->Privilege, stat) : 0;
}

std::span<const PerkEffect> TierEffects() { return Tiers; }

float TierChange(int tier, PerkStat stat)
{
    constexpr int Highest = std::size(Tiers);
    return Sum(TierEffects().first(static_cast<size_t>(std::clamp(tier, 0, Highest))), stat);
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
