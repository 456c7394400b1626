#include "game/player/protections.h"

#include "engine/core/time.h"
#include "engine/room/network_objects.h"
#include "game/battle/display_effects.h"
#include "game/battle/in_game_ui_manager.h"
#include "game/characters/armor.h"
#include "game/frame/game_settings.h"
#include "game/kinds/items.h"
#include "game/player/interactor.h"
#include "game/player/player_controller.h"
#include "game/weapons/damage_giver.h"
#include "game/weapons/throwing_grenade.h"

namespace Korvane {
using namespace GameSettings;

namespace {
constexpr float BackupDeviceSeconds = 5;    // how long the Reality Backup Device makes the player invulnerable
constexpr float TitaniumVestSeconds = 3;    // how long the titanium vest makes the player invulnerable
constexpr float MorphineSeconds = 10;
constexpr float RecoveryDelay = 3;    // seconds without a hit until the skills `Adrenaline` and `AutoRepair` restore points
constexpr int MaxAdaptationTokens = 10;
}

void Protections::OnCreate()
{
    m_Player = Get<PlayerController>();
    ReceiveOnMaster("CreateReactiveArmorExplosion", &Protections::CreateReactiveArmorExplosion, From::Owner);
    ReceiveOnMaster("CreateInfernoExplosion", &Protections::CreateInfernoExplosion, From::Owner);
}

/// Uses a skill that works once a match. Returns its bonus, or 0 if the player hasn't learned it or has used it already.
float Protections::UseOncePerMatch(Skill skill)
{
    const float bonus = m_Player->m_Kit.Bonus(skill);
    if (bonus <= 0 || m_UsedSkills.contains(skill))
        return 0;
    m_UsedSkills.insert(skill);
    return bonus;
}

/// Called after each hit on the health. Uses the skills and the reactive armor that help a player with little health.
void Protections::HandleHit(const Weapon::DamageInfo& damageInfo)
{
    const auto& health = m_Player->Health();
    const bool isAtMostHalf = health.Value() <= health.MaxValue() / 2;
    const bool wasHealed = isAtMostHalf && TryAdrenalineShot();
    const bool isAtMostQuarter = health.Value() <= health.MaxValue() / 4;    // after the healing by `TryAdrenalineShot`
    if (isAtMostQuarter && UseOncePerMatch(Skill::Morphine) > 0)
        m_MorphineEnd = Time::Now() + MorphineSeconds;    // the player takes less damage until then
    if (damageInfo.Damage > 0) {
        SetAdrenalineHealTrigger();    // another skill: heals the player later, if no other hit follows
        ApplyAdaptationSkill();        // raises the chance to dodge the next hits
    }
    const bool needsReactiveArmor = isAtMostHalf && !wasHealed;
    if (needsReactiveArmor && m_Player->m_ReactiveArmor) {
        m_Player->m_ReactiveArmor = false;    // it explodes only once
        Send("CreateReactiveArmorExplosion", To::Master, m_Player->m_ShootPoint->Position());
    }
}

/// Called after each hit that leaves at most half of the health. Heals the player once a match, if the player has this skill. Returns
/// whether it did.
bool Protections::TryAdrenalineShot()
{
    const float healShare = UseOncePerMatch(Skill::AdrenalineShot);
    if (healShare <= 0)
        return false;
    auto& health = m_Player->Health();
    health.Heal(ViewId(), health.MaxValue() * healShare, HealthHealType::SkillAdrenalineShot);
    return true;
}

/// Called after each hit on the armor. Uses the skills that repair it, and the titanium vest when no armor is left.
void Protections::HandleArmorHit(float damage)
{
    auto& armor = *m_Player->Armor();
    const bool isAtMostHalf = armor.Value() <= armor.MaxValue() / 2;
    const float repairShare = isAtMostHalf ? UseOncePerMatch(Skill::QuickFix) : 0;
    if (repairShare > 0)
        armor.Repair(ViewId(), armor.MaxValue() * repairShare, ArmorRepairType::SkillQuickFix);
    if (damage > 0)
        SetAutoRepairTrigger();    // repairs the armor later, if no other hit follows
    const bool canUseVest = m_Player->m_Kit.Devices.TitaniumVest && !m_TitaniumVestUsed;
    if (armor.Value() <= 0 && canUseVest)
        ActivateTitaniumVest();
}

void Protections::EndLife()
{
    CancelCall(m_AdrenalineHealCall);
    CancelCall(m_AutoRepairCall);
    m_MorphineEnd = 0;
    m_AdaptationTokens = 0;
}

/// Uses the Reality Backup Device, which heals the player instead of a lethal hit. Returns false if there is none or it is used up.
bool Protections::ActivateRealityBackupDevice()
{
    if (!m_Player->m_Kit.Devices.RealityBackup || m_RealityBackupDeviceUsed)
        return false;
    m_RealityBackupDeviceUsed = true;
    auto& health = m_Player->Health();
    health.Heal(ViewId(), health.MaxValue() / 2, HealthHealType::ItemPickup);    // sounds and flashes like a medkit
    m_Player->SetInvulnerable(BackupDeviceSeconds);
    InGameUIManager::Instance().Effects().ShowRealityBackupDeviceImpact();
    CallLater(BackupDeviceSeconds, [] { InGameUIManager::Instance().Effects().HideRealityBackupDeviceImpact(); });
    return true;
}

void Protections::ActivateTitaniumVest()
{
    m_TitaniumVestUsed = true;
    m_TitaniumVestEnd = Time::Now() + TitaniumVestSeconds;
    m_Player->SetInvulnerable(TitaniumVestSeconds);
    InGameUIManager::Instance().Effects().ShowTitaniumVestImpact();
    CallLater(TitaniumVestSeconds, [] { InGameUIManager::Instance().Effects().HideTitaniumVestImpact(); });
}

bool Protections::IsTitaniumVestActive() const { return Time::Now() < m_TitaniumVestEnd; }

bool Protections::IsMorphineAdministered() const { return Time::Now() < m_MorphineEnd; }

int Protections::AdaptationTokens() const
{
    const int secondsSinceHit = static_cast<int>(Time::Now() - m_LastDamageAt);
    return std::max(m_AdaptationTokens - secondsSinceHit, 0);
}

void Protections::ApplyAdaptationSkill()
{
    if (m_Player->m_Kit.Bonus(Skill::Adaptation) <= 0)
        return;
    m_AdaptationTokens = std::min(AdaptationTokens() + 1, MaxAdaptationTokens);
    m_LastDamageAt = Time::Now();
}

/// Heals the player after `RecoveryDelay`, unless the player is hit again before.
void Protections::SetAdrenalineHealTrigger()
{
    CancelCall(m_AdrenalineHealCall);    // each hit starts the delay again
    const float points = m_Player->m_Kit.Bonus(Skill::Adrenaline);
    if (points <= 0)
        return;
    const auto heal = [this, points] { m_Player->Health().Heal(ViewId(), points, HealthHealType::SkillAdrenaline); };
    m_AdrenalineHealCall = CallLater(RecoveryDelay, heal);
}

/// Repairs the armor after `RecoveryDelay`, unless the armor is hit again before.
void Protections::SetAutoRepairTrigger()
{
    CancelCall(m_AutoRepairCall);    // each hit starts the delay again
    const float points = m_Player->m_Kit.Bonus(Skill::AutoRepair);
    if (points <= 0)
        return;
    const auto repair = [this, points] { m_Player->Armor()->Repair(ViewId(), points, ArmorRepairType::SkillAutoRepair); };
    m_AutoRepairCall = CallLater(RecoveryDelay, repair);
}

// The master creates these explosions.

/// Creates the explosion of the reactive armor, but only once a match. Runs on the master, at the request of the player's machine.
void Protections::CreateReactiveArmorExplosion(Vec2 position)
{
    const bool isPlausible = IsInReach(Caller(), position);    // the player's machine could send any position
    if (!isPlausible || m_ReactiveArmorUsed)
        return;
    m_ReactiveArmorUsed = true;
    // A grenade makes the explosion. It isn't thrown, but explodes immediately.
    auto& explosive = *NetworkObjects::Create("ThrowingExplosiveGrenade", position).Get<Weapon::ThrowingGrenade>();
    explosive.SetGrenadeType(Equipment::Grenade_ReactiveArmor);
    explosive.Arm(ViewId(), AbilityReactiveArmorDamage, AbilityReactiveArmorExplosionRadius);
    explosive.Explode();
}

/// Makes a character explode after this player (`attackerViewID`) has burned it to death. Runs on the master. Each victim explodes only
/// once.
void Protections::CreateInfernoExplosion(int attackerViewID, int killedViewID, float burningDamage)
{
    const auto killed = NetworkIdentity::Find(killedViewID);
    const auto health = killed ? killed->Get<Health>() : nullptr;
    const bool isDead = health && health->Dead();
    if (!isDead || m_InfernoVictims.contains(killedViewID))
        return;
    m_InfernoVictims.insert(killedViewID);
    // The explosion is a privilege of the attacker's perk, which also decides about its damage and radius.
    const int attacker = OwnerNumber();
    const float damage = PrivilegeBonusOf(attacker, PerkStat::InfernoDamage);
    const float radius = PrivilegeBonusOf(attacker, PerkStat::InfernoRadius);
    // A grenade makes the explosion. It isn't thrown, but explodes immediately.
    auto& explosive = *NetworkObjects::Create("ThrowingFlameGrenade", killed->Object().Position()).Get<Weapon::ThrowingGrenade>();
    explosive.SetGrenadeType(Equipment::Grenade_InfernoExplosion);
    explosive.Arm(attackerViewID, damage, radius);
    explosive.m_BurningDamage = std::clamp(burningDamage, 0.0f, DamageGiver::MaxBurningDamage);
    explosive.Explode();
}
}
