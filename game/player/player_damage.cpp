// What becomes of a hit on the player: one reduction after the other, the luck to dodge, and what saves his life. Then how
// he feels it.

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

namespace Korvane {
using namespace GameSettings;
using Weapon::DamageType;

namespace {
constexpr float DifficultyFactors[] = {0.3f, 0.5f, 1, 1, 1, 1, 2};    // Easy to HellsHighway
constexpr int MostDodge = 99;                                         // percent

constexpr float OtherShieldProtection = 0.2f;

/// Takes a share away from what is left.
float Reduce(float damage, float share) { return damage - damage * share; }

int Whole(float percent) { return static_cast<int>(percent); }

/// As much as the war shop promised.
float ResistByShop(float damage, TarvexModePlayerUpgradeType upgrade)
{
    return Reduce(damage, WarShopManager::GetPlayerUpgrade(upgrade) / 100);
}

/// A shot that comes through somebody has less left for him, the more so the easier the match is.
float ResistPassed(float damage)
{
    constexpr float Shares[] = {0.25f, 0.5f, 0.75f, 1, 1, 1, 1};
    damage = ResistByShop(damage, TarvexModePlayerUpgradeType::PenetrateProtection);
    return PlayerKit::Own().WithGear(GearStat::PassedShotHurts, damage) * ByDifficultyOr(1.0f, Shares);
}
}

float PlayerController::CalculateHealthDamage(const Weapon::DamageInfo& hit)
{
    const auto attacker = NetworkIdentity::Find(hit.AttackerViewID);
    float damage = Base::CalculateHealthDamage(hit);
    if (hit.Passed > 0)
        damage = ResistPassed(damage);
    if (Time::Now() < m_InvulnerableUntil) {
        if (m_Protections->IsTitaniumVestActive())
            AudioManager::PlayMetalImpactSound();
        return 0;
    }
    damage = ResistWithSkills(Resist(attacker.Get(), damage, hit.DamageType));
    if (Random::Percent(std::min(GetDodgeChance(), MostDodge))) {
        VFXGenerator::Instance().CreateDodgeText(Object().Position());
        return 0;
    }
    if (const float worst = m_Kit.Of(PerkStat::WorstHit); worst > 0)
        damage = std::min(damage, worst);
    if (Health().Value() + Health().OverValue() - Armor()->Through(damage) > 0)
        return damage;
    if (m_Protections->ActivateRealityBackupDevice())
        return 0;
    if (IsReloading())
        AchievementManager::Unlock(Achievement::WaitASec);
    return damage;
}

/// By the difficulty, what he has bought and wears, and his perk.
float PlayerController::Resist(const NetworkIdentity* attacker, float damage, DamageType damageType) const
{
    damage = ResistByShop(damage * ByDifficultyOr(1.0f, DifficultyFactors), TarvexModePlayerUpgradeType::GlobalDamageResistance);
    const int resistance = m_Kit.LevelOf(CharacterUpgradeType::GlobalDamageResistance) * CharacterUpgradeGlobalDamageResistanceFactor;
    damage = Reduce(damage, 0.01f * static_cast<float>(resistance));
    if (damageType == DamageType::Explosive) {
        damage = m_Kit.WithGear(GearStat::BlastHurts, damage);
        damage = ResistByShop(damage, TarvexModePlayerUpgradeType::BlastProtection);
    } else if (damageType == DamageType::Burning) {
        damage = m_Kit.WithGear(GearStat::BurningHurts, damage);
    } else if (damageType == DamageType::Flame) {
        damage = m_Kit.WithGear(GearStat::FlameHurts, damage);
    }
    if (IsReloading())
        damage = m_Kit.WithGear(GearStat::HurtsReloading, damage);
    damage = m_Kit.WithGear(GearStat::AnythingHurts, damage);
    if (Leaping())
        damage = m_Kit.WithGear(GearStat::HurtsLeaping, damage);
    return ResistWithPerk(attacker, damage, damageType);
}

float PlayerController::ResistWithPerk(const NetworkIdentity* attacker, float damage, DamageType damageType) const
{
    if (Leaping())
        damage += damage * m_Kit.Of(PerkStat::HurtsLeaping);
    if (m_Movement == 0)
        damage += damage * m_Kit.Of(PerkStat::HurtsStanding);
    if (damageType == DamageType::Burning)
        damage += damage * m_Kit.Of(PerkStat::BurningHurts);
    else if (damageType == DamageType::Flame)
        damage += damage * m_Kit.Of(PerkStat::FlameHurts);
    if (m_Kit.Has(PerkType::Shield))
        damage = ResistWithShield(attacker, damage, damageType);
    if (m_Kit.HasMerits()) {
        for (const auto& perk : PlayerPerk::OfTeam())    // whether they have earned their privilege or not
            damage += damage * PrivilegeChange(perk.perkType, PerkStat::TeamHurts);
    }
    return damage;
}

/// It stops shots only from the side that it faces.
float PlayerController::ResistWithShield(const NetworkIdentity* attacker, float damage, DamageType damageType) const
{
    const auto shield = m_Kit.Loadout.DedicatedEquipment;
    const bool resistsHeat = shield == Equipment::Shield_HeatResistanceShield;
    if (damageType == DamageType::Burning)
        return resistsHeat ? 0 : damage;
    const bool isFromLeft = attacker && attacker->Object().Position().x < Object().Position().x;
    const bool stops = damageType == DamageType::Explosive || damageType == DamageType::Flame ||
                       (damageType == DamageType::Bullet && isFromLeft == ReadFireInput().FacesLeft);
    if (!stops)
        return damage;
    AudioManager::PlayMetalImpactSound();
    const float known = GearChange(shield, GearStat::Shield);
    float protection = known > 0 ? known : OtherShieldProtection;
    protection += m_Kit.Of(PerkStat::Shield);
    protection += m_Kit.OfPrivilege(PerkStat::Shield);
    damage = Reduce(damage, protection);
    return damageType == DamageType::Flame ? m_Kit.WithGear(GearStat::ShieldedFlame, damage) : damage;
}

bool PlayerController::IsNearDeath() const { return Health().Value() <= Health().MaxValue() / 4; }

float PlayerController::ResistWithSkills(float damage) const
{
    if (m_Crouching)
        damage = Reduce(damage, m_Kit.Of(Skill::DuckAndCover));
    if (IsReloading())
        damage = Reduce(damage, m_Kit.Of(Skill::Endurance));
    if (IsNearDeath())
        damage = Reduce(damage, m_Kit.Of(Skill::Durability));
    if (m_Protections->IsMorphineAdministered())
        damage = Reduce(damage, m_Kit.Of(Skill::Morphine));
    return damage;
}

/// Percent.
int PlayerController::GetDodgeChance() const
{
    int chance = m_Kit.GearPoints(GearStat::Dodge);
    chance += Whole(m_Kit.Of(PerkStat::Dodge)) + Whole(m_Kit.OfTiers(PerkStat::Dodge));
    if (Leaping())
        chance += Whole(m_Kit.Of(Skill::EvasiveManeuver));
    if (m_Sprinting && !m_TacticalSprinting)
        chance += Whole(m_Kit.Of(Skill::Ghost));
    if (m_Crouching)
        chance += Whole(m_Kit.Of(Skill::Refuge));
    if (IsReloading())
        chance += Whole(m_Kit.Of(Skill::DodgeArtist));
    if (IsNearDeath())
        chance += Whole(m_Kit.Of(Skill::LastDitch));
    return chance + Whole(m_Kit.Of(Skill::Adaptation) * static_cast<float>(m_Protections->AdaptationTokens()));
}

/// Some hits don't wear the armour.
float PlayerController::CalculateArmorDamage(const Weapon::DamageInfo& hit)
{
    int chance = m_Kit.GearPoints(GearStat::ArmorIgnores) + Whole(m_Kit.Of(Skill::SlopedArmor));
    chance += Whole(m_Kit.OfPrivilege(PerkStat::ArmorIgnores));
    return Random::Percent(chance) ? 0 : hit.Damage;
}

// What follows a hit and a recovery.

void PlayerController::HandleHit(Korvane::Health&, const Weapon::DamageInfo& damageInfo)
{
    m_Protections->HandleHit(damageInfo);
    InGameUIManager::Instance().Effects().ShowDamageImpact();
}

void PlayerController::HandleArmorHit(Korvane::Armor&, DamageType, float damage) { m_Protections->HandleArmorHit(damage); }

namespace {
/// Both kinds of recovery are felt by where they come from; their types have the same numbers.
struct Feeling {
    bool IsFelt = true, IsHeard = false, UsesSkills = false;
};

template <class Type>
Feeling Feel(Type type)
{
    switch (type) {
    case Type::Regeneration: return {.IsFelt = false};
    case Type::ItemPickup:
    case Type::Medkit: return {.IsHeard = true, .UsesSkills = true};
    case Type::DeployableMedkit: return {.IsHeard = true};
    case Type::MedicBag:
    case Type::HealingWeapon: return {};
    default: return {.UsesSkills = type == Type::Unknown};
    }
}

void GiveRounds(Weapon::WeaponBase* weapon, float share)
{
    if (share <= 0 || !weapon || !weapon->CanPickupAmmo())
        return;
    weapon->m_CurrentAmmo += std::max(Whole(share * static_cast<float>(weapon->GetClipSize())), 1);
    weapon->SyncAmmo();
}
}

void PlayerController::HandleHeal(Korvane::Health&, int, HealthHealType healType, float)
{
    const auto feeling = Feel(healType);
    if (feeling.IsHeard)
        AudioManager::PlaySoundOneShot(Sound("PickupMedikitSound"));
    if (feeling.IsFelt)
        InGameUIManager::Instance().Effects().ShowHealImpact();
    if (!feeling.UsesSkills)
        return;
    if (const float repair = m_Kit.Of(Skill::NanoRepair); repair > 0)
        Armor()->Repair(ViewId(), repair, ArmorRepairType::SkillNanoRepair);
    GiveRounds(CurrentWeapon(), m_Kit.Of(Skill::BloodPowder));
}

void PlayerController::HandleArmorRepair(Korvane::Armor&, ArmorRepairType repairType, float)
{
    const auto feeling = Feel(repairType);
    if (feeling.IsHeard)
        AudioManager::PlaySoundOneShot(Sound("PickupArmorSound"));
    if (feeling.IsFelt)
        InGameUIManager::Instance().Effects().ShowArmorRepairImpact();
    if (!feeling.UsesSkills)
        return;
    GiveRounds(CurrentWeapon(), m_Kit.Of(Skill::AmmoVest));
    if (const float share = m_Kit.Of(Skill::MedicalVest); share > 0)
        Health().Heal(ViewId(), share * Health().MaxValue(), HealthHealType::SkillMedicalVest);
}
}
