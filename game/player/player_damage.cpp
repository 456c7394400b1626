// Damage to the player: the protections that reduce it, the chance to dodge it, and the effects of hits, healing and repairs.

#include "engine/core/random.h"
#include "game/battle/display_effects.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/vfx_generator.h"
#include "game/characters/armor.h"
#include "game/characters/player_perk.h"
#include "game/frame/achievement_manager.h"
#include "game/frame/audio_manager.h"
#include "game/frame/by_difficulty.h"
#include "game/frame/game_settings.h"
#include "game/kinds/items.h"
#include "game/modes/capture/war_shop_manager.h"
#include "game/player/player_controller.h"
#include "game/player/protections.h"
#include "game/weapons/weapon_base.h"

namespace Korvane {
using namespace GameSettings;
using Weapon::DamageType;

namespace {
constexpr float DifficultyFactors[] = {0.3f, 0.5f, 1, 1, 1, 1, 2};    // multiply the damage to the player; from Easy to HellsHighway
constexpr float FactorWithoutDifficulty = 1;                          // for matches that have no difficulty
constexpr int MaxDodgeChance = 99;                                    // percent

constexpr float DefaultShieldProtection = 0.2f;    // the share of the damage that a shield without a value in the gear table absorbs

float Reduce(float damage, float share) { return damage - damage * share; }

int WithoutFraction(float percent) { return static_cast<int>(percent); }

float ReduceByWarShopUpgrade(float damage, TarvexModePlayerUpgradeType upgrade)
{
    const float percent = WarShopManager::GetPlayerUpgrade(upgrade);
    return Reduce(damage, percent / 100);
}

/// Returns the damage after the bonuses that the perks of all players in the room give to the whole team.
float ReduceByTeam(const PlayerKit& kit, float damage)
{
    if (!kit.AreProfileBonusesCounted())    // in a mode where perks give no bonuses
        return damage;
    for (const auto& perk : PlayerPerk::OfTeam())
        damage += damage * PrivilegeChange(perk.perkType, PerkStat::TeamDamageTaken);    // a negative share
    return damage;
}

/// Returns the damage of a shot that has gone through somebody else before. It is lower on the easier difficulties.
float ReducePenetratingShot(float damage)
{
    constexpr float DifficultyFactorsOfPassedShots[] = {0.25f, 0.5f, 0.75f, 1, 1, 1, 1};
    damage = ReduceByWarShopUpgrade(damage, TarvexModePlayerUpgradeType::PenetrateProtection);
    damage = PlayerKit::OfLocalPlayer().WithGearBonus(GearStat::PenetratingDamageTaken, damage);
    return damage * ByDifficultyOr(FactorWithoutDifficulty, DifficultyFactorsOfPassedShots);
}
}

/// Returns the damage of a hit after all protections except the armor. It is 0 if the player is invulnerable, dodges the hit, or has a
/// device that prevents the death.
float PlayerController::CalculateHealthDamage(const Weapon::DamageInfo& hit)
{
    const auto attacker = NetworkIdentity::Find(hit.AttackerViewID);
    float damage = Base::CalculateHealthDamage(hit);
    if (hit.PiercedTargets > 0)
        damage = ReducePenetratingShot(damage);
    const bool isInvulnerable = Time::Now() < m_InvulnerableUntil;
    if (isInvulnerable) {
        if (m_Protections->IsTitaniumVestActive())    // one of the causes of invulnerability
            AudioManager::PlayMetalImpactSound();
        return 0;
    }
    damage = ReduceByEquipment(damage, hit.DamageType);
    damage = ReduceByPerk(damage, hit.DamageType, attacker.Get());
    damage = ReduceBySkills(damage);
    const bool isDodged = Random::Percent(std::min(GetDodgeChance(), MaxDodgeChance));
    if (isDodged) {
        VFXGenerator::Instance().CreateDodgeText(Object().Position());
        return 0;
    }
    const float maxDamage = m_Kit.LevelBonus(PerkStat::MaxDamagePerHit);
    if (maxDamage > 0)
        damage = std::min(damage, maxDamage);

    const bool isSaved = IsLethalDespiteArmor(damage) && TryPreventDeath();
    return isSaved ? 0 : damage;
}

/// Called when a hit is about to kill the player. Returns whether the Reality Backup Device prevents the death.
bool PlayerController::TryPreventDeath()
{
    if (m_Protections->ActivateRealityBackupDevice())
        return true;
    if (IsReloading())
        AchievementManager::Unlock(Achievement::WaitASec);    // for dying during a reload
    return false;
}

bool PlayerController::IsLethalDespiteArmor(float damage) const
{
    const float damageToHealth = Armor()->DamageThrough(damage);
    const float hitPoints = Health().Value() + Health().OverValue();    // with those above the maximum
    return hitPoints - damageToHealth <= 0;
}

/// Returns the damage after the difficulty, the upgrades and the gear.
float PlayerController::ReduceByEquipment(float damage, DamageType damageType) const
{
    damage *= ByDifficultyOr(FactorWithoutDifficulty, DifficultyFactors);
    damage = ReduceByWarShopUpgrade(damage, TarvexModePlayerUpgradeType::GlobalDamageResistance);
    const int resistancePercent =
        m_Kit.LevelOf(CharacterUpgradeType::GlobalDamageResistance) * CharacterUpgradeGlobalDamageResistanceFactor;
    damage = Reduce(damage, 0.01f * static_cast<float>(resistancePercent));
    // The bonuses of the gear are negative shares of the damage: they reduce it.
    if (damageType == DamageType::Explosive) {
        damage = m_Kit.WithGearBonus(GearStat::ExplosionDamageTaken, damage);
        damage = ReduceByWarShopUpgrade(damage, TarvexModePlayerUpgradeType::BlastProtection);
    } else if (damageType == DamageType::Burning) {    // the player is on fire
        damage = m_Kit.WithGearBonus(GearStat::BurningDamageTaken, damage);
    } else if (damageType == DamageType::Flame) {    // flames hit the player
        damage = m_Kit.WithGearBonus(GearStat::FlameDamageTaken, damage);
    }
    if (IsReloading())
        damage = m_Kit.WithGearBonus(GearStat::DamageTakenReloading, damage);
    damage = m_Kit.WithGearBonus(GearStat::DamageTaken, damage);
    if (Leaping())
        damage = m_Kit.WithGearBonus(GearStat::DamageTakenLeaping, damage);
    return damage;
}

/// Returns the damage after the player's perk, and after the bonuses that teammates' perks give to everybody.
float PlayerController::ReduceByPerk(float damage, DamageType damageType, const NetworkIdentity* attacker) const
{
    // Each `PerkStat` is a share of the damage: it is negative if the perk protects the player.
    if (Leaping())
        damage += damage * m_Kit.LevelBonus(PerkStat::DamageTakenLeaping);
    if (m_Movement == 0)
        damage += damage * m_Kit.LevelBonus(PerkStat::DamageTakenStanding);
    if (damageType == DamageType::Burning)    // the player is on fire
        damage += damage * m_Kit.LevelBonus(PerkStat::BurningDamageTaken);
    else if (damageType == DamageType::Flame)    // flames hit the player
        damage += damage * m_Kit.LevelBonus(PerkStat::FlameDamageTaken);
    if (m_Kit.Has(PerkType::Shield))
        damage = ReduceByShield(damage, damageType, attacker);
    return ReduceByTeam(m_Kit, damage);
}

/// Returns the damage that gets past the shield. If the shield protects the player, also plays the sound of the impact.
float PlayerController::ReduceByShield(float damage, DamageType damageType, const NetworkIdentity* attacker) const
{
    const auto shield = m_Kit.Loadout.DedicatedEquipment;
    if (damageType == DamageType::Burning) {    // the player is on fire
        const bool resistsHeat = shield == Equipment::Shield_HeatResistanceShield;
        return resistsHeat ? 0 : damage;
    }
    if (!DoesShieldProtect(damageType, attacker))
        return damage;
    AudioManager::PlayMetalImpactSound();
    const float shieldProtection = GearBonusOf(shield, GearStat::Shield);
    float protectedShare = shieldProtection > 0 ? shieldProtection : DefaultShieldProtection;
    protectedShare += m_Kit.LevelBonus(PerkStat::Shield);
    protectedShare += m_Kit.PrivilegeBonus(PerkStat::Shield);
    damage = Reduce(damage, protectedShare);
    if (damageType == DamageType::Flame)
        damage = m_Kit.WithGearBonus(GearStat::FlameDamageBehindShield, damage);    // a negative share of the damage
    return damage;
}

/// Whether the shield protects from this hit: from explosions and flames on both sides, from bullets only on the side that the character
/// faces.
bool PlayerController::DoesShieldProtect(DamageType damageType, const NetworkIdentity* attacker) const
{
    if (damageType == DamageType::Explosive || damageType == DamageType::Flame)
        return true;
    if (damageType != DamageType::Bullet)
        return false;
    // If the attacker no longer exists, the bullet counts as one from the right.
    const bool isFromLeft = attacker && attacker->Object().Position().x < Object().Position().x;
    // The fire buttons turn the character, but only change `m_Flipped` at the end of the frame.
    const bool facesLeft = ReadFireInput().FacesLeft;
    return isFromLeft == facesLeft;
}

/// Returns the damage that is left after the skills that count in the player's present situation.
float PlayerController::ReduceBySkills(float damage) const
{
    if (m_Crouching)
        damage = Reduce(damage, m_Kit.Bonus(Skill::DuckAndCover));
    if (IsReloading())
        damage = Reduce(damage, m_Kit.Bonus(Skill::Endurance));
    if (Health().IsNearDeath())
        damage = Reduce(damage, m_Kit.Bonus(Skill::Durability));
    if (m_Protections->IsMorphineAdministered())
        damage = Reduce(damage, m_Kit.Bonus(Skill::Morphine));
    return damage;
}

/// Returns the chance to avoid all damage of a hit, in percent. The fraction of each single bonus is dropped.
int PlayerController::GetDodgeChance() const
{
    int chance = m_Kit.GearBonusPoints(GearStat::Dodge);
    chance += WithoutFraction(m_Kit.LevelBonus(PerkStat::Dodge));
    chance += WithoutFraction(m_Kit.TierBonus(PerkStat::Dodge));    // tiers change only a few stats
    if (Leaping())
        chance += WithoutFraction(m_Kit.Bonus(Skill::EvasiveManeuver));
    if (m_Sprinting && !m_TacticalSprinting)
        chance += WithoutFraction(m_Kit.Bonus(Skill::Ghost));
    if (m_Crouching)
        chance += WithoutFraction(m_Kit.Bonus(Skill::Refuge));
    if (IsReloading())
        chance += WithoutFraction(m_Kit.Bonus(Skill::DodgeArtist));
    if (Health().IsNearDeath())
        chance += WithoutFraction(m_Kit.Bonus(Skill::LastDitch));
    // The bonus of `Adaptation` counts once for each token. Each hit adds a token, and each second without a hit removes one.
    const auto tokens = static_cast<float>(m_Protections->AdaptationTokens());
    return chance + WithoutFraction(m_Kit.Bonus(Skill::Adaptation) * tokens);
}

/// Returns how many armor points a hit costs. By chance, some hits cost none.
float PlayerController::CalculateArmorDamage(const Weapon::DamageInfo& hit)
{
    int ignoreChance = m_Kit.GearBonusPoints(GearStat::ArmorIgnoreChance) + WithoutFraction(m_Kit.Bonus(Skill::SlopedArmor));
    ignoreChance += WithoutFraction(m_Kit.PrivilegeBonus(PerkStat::ArmorIgnoreChance));
    const bool isIgnored = Random::Percent(ignoreChance);
    return isIgnored ? 0 : hit.Damage;
}

void PlayerController::HandleHit(Korvane::Health&, const Weapon::DamageInfo& damageInfo)
{
    m_Protections->HandleHit(damageInfo);
    InGameUIManager::Instance().Effects().ShowDamageImpact();
}

void PlayerController::HandleArmorHit(Korvane::Armor&, DamageType, float damage) { m_Protections->HandleArmorHit(damage); }

namespace {
/// What happens when the player is healed or the armor is repaired.
struct RecoveryEffects {
    bool ShowsFlash = true;     // lights up the screen for a moment
    bool PlaysSound = false;    // plays the sound of a pick-up
    bool TriggersSkills = false;
};

/// Returns the effects for a `HealthHealType` or an `ArmorRepairType`, which both have the values below.
template <class Type>
RecoveryEffects EffectsOf(Type type)
{
    constexpr RecoveryEffects onlyFlash{.ShowsFlash = true};
    switch (type) {
    case Type::Regeneration: return {.ShowsFlash = false};
    case Type::ItemPickup:
    case Type::Medkit: return {.ShowsFlash = true, .PlaysSound = true, .TriggersSkills = true};
    case Type::DeployableMedkit: return {.ShowsFlash = true, .PlaysSound = true};
    case Type::Unknown: return {.ShowsFlash = true, .TriggersSkills = true};    // healed or repaired by the mode
    default: return onlyFlash;    // also for the effects of skills, which must not trigger skills again
    }
}

/// Adds this share of a magazine to the reserve ammo, but at least one round. Does nothing without a weapon or if the reserve is full.
void AddShareOfMagazine(Weapon::WeaponBase* weapon, float share)
{
    if (share <= 0 || !weapon || !weapon->CanPickupAmmo())
        return;
    const int rounds = Weapon::ShareOfRounds(weapon->GetClipSize(), share);
    weapon->AddReserveAmmo(std::max(rounds, 1));
}
}

/// Shows that the player was healed. Some skills then repair the armor or add ammo.
void PlayerController::HandleHeal(Korvane::Health&, int, HealthHealType healType, float)
{
    const auto effects = EffectsOf(healType);
    if (effects.PlaysSound)
        AudioManager::PlaySoundOneShot(Sound("PickupMedikitSound"));
    if (effects.ShowsFlash)
        InGameUIManager::Instance().Effects().ShowHealImpact();
    if (!effects.TriggersSkills)
        return;
    const float armorPoints = m_Kit.Bonus(Skill::NanoRepair);
    if (armorPoints > 0)
        Armor()->Repair(ViewId(), armorPoints, ArmorRepairType::SkillNanoRepair);
    const float magazineShare = m_Kit.Bonus(Skill::BloodPowder);
    AddShareOfMagazine(CurrentWeapon(), magazineShare);
}

/// Shows that the armor was repaired. Some skills then add ammo or heal the player.
void PlayerController::HandleArmorRepair(Korvane::Armor&, ArmorRepairType repairType, float)
{
    const auto effects = EffectsOf(repairType);
    if (effects.PlaysSound)
        AudioManager::PlaySoundOneShot(Sound("PickupArmorSound"));
    if (effects.ShowsFlash)
        InGameUIManager::Instance().Effects().ShowArmorRepairImpact();
    if (!effects.TriggersSkills)
        return;
    const float magazineShare = m_Kit.Bonus(Skill::AmmoVest);
    AddShareOfMagazine(CurrentWeapon(), magazineShare);
    const float healShare = m_Kit.Bonus(Skill::MedicalVest);
    if (healShare > 0)
        Health().Heal(ViewId(), healShare * Health().MaxValue(), HealthHealType::SkillMedicalVest);
}
}
