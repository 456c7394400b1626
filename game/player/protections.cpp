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
constexpr float DeviceSeconds = 5, VestSeconds = 3, MorphineSeconds = 10;
constexpr float RecoverySeconds = 3;    // without a hit, until adrenaline and repair set in
constexpr int MaxAdaptationTokens = 10;
}

void Protections::OnCreate()
{
    m_Player = Get<PlayerController>();
    ReceiveOnMaster("CreateReactiveArmorExplosion", &Protections::CreateReactiveArmorExplosion, From::Owner);
    ReceiveOnMaster("CreateInfernoExplosion", &Protections::CreateInfernoExplosion, From::Owner);
}

/// What a skill brings that works once a match; 0 from the second time on.
float Protections::UseOnce(Skill skill)
{
    const float bonus = m_Player->m_Kit.Of(skill);
    return bonus > 0 && m_UsedSkills.insert(skill).second ? bonus : 0;
}

void Protections::HandleHit(const Weapon::DamageInfo& damageInfo)
{
    auto& health = m_Player->Health();
    const bool isHalf = health.Value() <= health.MaxValue() / 2;
    const float shot = isHalf ? UseOnce(Skill::AdrenalineShot) : 0;
    if (shot > 0)
        health.Heal(ViewId(), health.MaxValue() * shot, HealthHealType::SkillAdrenalineShot);
    if (health.Value() <= health.MaxValue() / 4 && UseOnce(Skill::Morphine) > 0)
        m_MorphineEnd = Time::Now() + MorphineSeconds;
    if (damageInfo.Damage > 0) {
        SetAdrenalineHealTrigger();
        ApplyAdaptationSkill();
    }
    if (isHalf && shot == 0 && std::exchange(m_Player->m_ReactiveArmor, false))
        Send("CreateReactiveArmorExplosion", To::Master, m_Player->m_ShootPoint->Position());
}

void Protections::HandleArmorHit(float damage)
{
    auto& armor = *m_Player->Armor();
    const float fix = armor.Value() <= armor.MaxValue() / 2 ? UseOnce(Skill::QuickFix) : 0;
    if (fix > 0)
        armor.Repair(ViewId(), armor.MaxValue() * fix, ArmorRepairType::SkillQuickFix);
    if (damage > 0)
        SetAutoRepairTrigger();
    if (armor.Value() <= 0 && m_Player->m_Kit.Devices.TitaniumVest && !std::exchange(m_TitaniumVestUsed, true))
        ActivateTitaniumVest();
}

void Protections::EndLife()
{
    CancelCall(m_AdrenalineHeal);
    CancelCall(m_AutoRepair);
    m_MorphineEnd = 0;
    m_AdaptationTokens = 0;
}

// The devices.

bool Protections::ActivateRealityBackupDevice()
{
    if (!m_Player->m_Kit.Devices.RealityBackup || std::exchange(m_RealityBackupDeviceUsed, true))
        return false;
    auto& health = m_Player->Health();
    health.Heal(ViewId(), health.MaxValue() / 2, HealthHealType::ItemPickup);
    m_Player->SetInvulnerable(DeviceSeconds);
    InGameUIManager::Instance().Effects().ShowRealityBackupDeviceImpact();
    CallLater(DeviceSeconds, [] { InGameUIManager::Instance().Effects().HideRealityBackupDeviceImpact(); });
    return true;
}

void Protections::ActivateTitaniumVest()
{
    m_TitaniumVestEnd = Time::Now() + VestSeconds;
    m_Player->SetInvulnerable(VestSeconds);
    InGameUIManager::Instance().Effects().ShowTitaniumVestImpact();
    CallLater(VestSeconds, [] { InGameUIManager::Instance().Effects().HideTitaniumVestImpact(); });
}

bool Protections::IsTitaniumVestActive() const { return Time::Now() < m_TitaniumVestEnd; }

// The skills.

bool Protections::IsMorphineAdministered() const { return Time::Now() < m_MorphineEnd; }

int Protections::AdaptationTokens() const { return std::max(m_AdaptationTokens - static_cast<int>(Time::Now() - m_AdaptationTime), 0); }

void Protections::ApplyAdaptationSkill()
{
    if (m_Player->m_Kit.Of(Skill::Adaptation) <= 0)
        return;
    m_AdaptationTokens = std::min(AdaptationTokens() + 1, MaxAdaptationTokens);
    m_AdaptationTime = Time::Now();
}

void Protections::SetAdrenalineHealTrigger()
{
    CancelCall(m_AdrenalineHeal);
    if (const float points = m_Player->m_Kit.Of(Skill::Adrenaline); points > 0)
        m_AdrenalineHeal =
            CallLater(RecoverySeconds, [this, points] { m_Player->Health().Heal(ViewId(), points, HealthHealType::SkillAdrenaline); });
}

void Protections::SetAutoRepairTrigger()
{
    CancelCall(m_AutoRepair);
    if (const float points = m_Player->m_Kit.Of(Skill::AutoRepair); points > 0)
        m_AutoRepair =
            CallLater(RecoverySeconds, [this, points] { m_Player->Armor()->Repair(ViewId(), points, ArmorRepairType::SkillAutoRepair); });
}

// The blasts. They go off where they are made, on the master.

void Protections::CreateReactiveArmorExplosion(Vec2 position)
{
    if (!IsInReach(Caller(), position) || std::exchange(m_ReactiveArmorUsed, true))
        return;
    auto& blast = *NetworkObjects::Create("ThrowingExplosiveGrenade", position).Get<Weapon::ThrowingGrenade>();
    blast.SetGrenadeType(Equipment::Grenade_ReactiveArmor);
    blast.Arm(ViewId(), AbilityReactiveArmorDamage, AbilityReactiveArmorExplosionRadius);
    blast.Explode();
}

void Protections::CreateInfernoExplosion(int attackedViewID, int killedViewID, float burningDamage)
{
    const auto killed = NetworkIdentity::Find(killedViewID);
    const auto health = killed ? killed->Get<Health>() : nullptr;
    if (!health || health->Alive() || !m_Burst.insert(killedViewID).second)
        return;
    auto& blast = *NetworkObjects::Create("ThrowingFlameGrenade", killed->Object().Position()).Get<Weapon::ThrowingGrenade>();
    blast.SetGrenadeType(Equipment::Grenade_InfernoExplosion);
    blast.Arm(attackedViewID, PrivilegeOf(OwnerNumber(), PerkStat::InfernoDamage), PrivilegeOf(OwnerNumber(), PerkStat::InfernoRadius));
    blast.m_BurningDamage = std::clamp(burningDamage, 0.0f, DamageGiver::WorstBurning);
    blast.Explode();
}
}
