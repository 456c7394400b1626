#include "game/characters/health.h"

#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "game/battle/in_game_manager.h"
#include "game/characters/armor.h"
#include "game/characters/authority.h"
#include "game/characters/base_character_controller.h"
#include "game/characters/burning.h"
#include "game/weapons/damage_giver.h"

#include <algorithm>
#include <limits>

using Korvane::UnitTeam;
using Korvane::Weapon::DamageInfo;
using Korvane::Weapon::DamageType;
using Korvane::Weapon::SpecialDamageType;

namespace {
bool IsAmount(float amount) { return std::isfinite(amount) && amount >= 0; }
}

void Health::OnCreate()
{
    // Whoever hits or heals asks, and the machine that decides computes. A player is hurt by the master's word alone, or
    // by his own.
    Receive("TakeDamage", &Health::HearDamage,
            [this](int sender) { return m_ControlByMaster || Authority::OwnerOrMaster(*this)(sender); });
    Receive("Heal", &Health::Heal, From::Anyone);
    Receive("OverHeal", &Health::OverHeal, From::Anyone);
}

void Health::OnDisable() { m_CoReduceOverHeal.Stop(); }

void Health::Initialize(Korvane::BaseCharacterController* character, float health, float maxHealth)
{
    m_Dead = false;
    m_CharacterController = character;
    m_MaxValue = maxHealth;
    m_Value = health;
}

void Health::BindCharacterController(Korvane::BaseCharacterController* character) { m_CharacterController = character; }

Ref<Korvane::CharacterCondition::Burning> Health::Burning() const { return Get<Korvane::CharacterCondition::Burning>(); }

float Health::GetEstimatedDamage(const NetworkIdentity* attacker, float amount, DamageType damageType) const
{
    const float damage = amount * m_DamageFactor;
    return m_HealthParameterFunction ? m_HealthParameterFunction(attacker, damage, damageType) : damage;
}

/// What a friend does to others goes through his weapons, which the master asks; only his fires burn on his own machine.
void Health::HearDamage(int attackerViewID, int weaponViewID, float amount, DamageType damageType, float damageGiverDistance,
                        SpecialDamageType specialDamageType)
{
    if (Authority::OwnerOrMaster(*this)(Caller()) || (damageType == DamageType::Burning && amount <= Korvane::DamageGiver::WorstBurning))
        TakeDamage(attackerViewID, weaponViewID, amount, damageType, damageGiverDistance, specialDamageType);
    else
        Log::Warning("Player " + std::to_string(Caller()) + " can't do such damage to \"" + Object().Name() + "\"");
}

void Health::TakeDamage(int attackerViewID, int weaponViewID, float amount, DamageType damageType, float damageGiverDistance,
                        SpecialDamageType specialDamageType)
{
    if (m_Dead || !IsAmount(amount))
        return;
    const auto attacker = NetworkIdentity::Find(attackerViewID);
    float damage = GetEstimatedDamage(attacker.Get(), amount, damageType);
    if (m_ParentHealth) {
        m_ParentHealth->TakeDamage(attackerViewID, weaponViewID, damage, damageType, damageGiverDistance, specialDamageType);
        return;
    }
    if (Authority::Forward(*this, m_ControlByMaster, "TakeDamage", attackerViewID, weaponViewID, amount, damageType,
                           damageGiverDistance, specialDamageType))
        return;

    if (m_Armor && m_Armor->Value() > 0) {
        const float share = damage * m_Armor->m_AbsorptionRate;
        const float left = m_Armor->Value() - share;
        m_Armor->TakeDamage(attackerViewID, share, damageType);
        damage -= share;
        if (left < 0)
            damage -= left;    // what the armour can't hold
    }
    m_Value -= ReachHitPoints(damage);

    const auto character = attacker ? attacker->Get<Korvane::BaseCharacterController>() : nullptr;
    DamageInfo info;
    info.AttackerViewID = attackerViewID;
    info.SourceWeaponViewID = weaponViewID;
    info.OwnerTeam = character ? character->m_UnitTeam : UnitTeam::Ally;
    info.OwnedByPlayer = character && InGameManager::HasInstance() && InGameManager::Instance().IsPlayer(attackerViewID);
    info.Damage = damage;
    info.DamageType = damageType;
    info.SpecialDamageType = specialDamageType;
    info.DamageGiverDistance = damageGiverDistance;
    m_OnHit.Raise(*this, info);
    if (m_Value <= 0 && !m_Dead) {
        m_Dead = true;
        m_OnDead.Raise(*this, attackerViewID, damageType, damageGiverDistance);
    }
}

/// Spends the over-heal first. Returns what is left of the damage.
float Health::ReachHitPoints(float damage)
{
    if (m_OverValue <= 0)
        return damage;
    m_OverValue -= damage;
    if (m_OverValue >= 0)
        return 0;
    m_MaxOverValue = 0;
    return -std::exchange(m_OverValue, 0.0f);
}

void Health::Kill()
{
    TakeDamage(0, 0, std::numeric_limits<float>::max(), Korvane::Weapon::DamageType::System, 0, Korvane::Weapon::SpecialDamageType::Generic);
}

void Health::Heal(int healerViewID, float amount, HealthHealType healType)
{
    if (!IsAmount(amount) || Authority::Forward(*this, m_ControlByMaster, "Heal", healerViewID, amount, healType))
        return;
    const float healed = std::min(amount, m_MaxValue - m_Value);
    m_Value += healed;
    m_OnHeal.Raise(*this, healerViewID, healType, healed);
}

void Health::OverHeal(int healerViewID, float amount, float maxOverValue, HealthHealType healType)
{
    if (!IsAmount(amount) || !IsAmount(maxOverValue) ||
        Authority::Forward(*this, m_ControlByMaster, "OverHeal", healerViewID, amount, maxOverValue, healType))
        return;
    if (InGameManager::HasInstance() && m_Value < m_MaxValue)
        InGameManager::Instance().CreditOverHeal(healerViewID, ViewId());
    m_Value += amount;
    if (m_Value >= m_MaxValue) {
        const float excess = m_Value - m_MaxValue;
        m_Value = m_MaxValue;
        m_MaxOverValue = std::max(m_MaxOverValue, std::min(maxOverValue, m_MaxValue));
        m_OverValue = std::min(m_OverValue + excess, m_MaxOverValue);
        amount -= excess;
        if (!m_CoReduceOverHeal.IsRunning())
            m_CoReduceOverHeal = Start(CoReduceOverHeal());
    }
    m_OnHeal.Raise(*this, healerViewID, healType, amount);
}

Routine Health::CoReduceOverHeal()
{
    while (m_OverValue > 0) {
        co_await Seconds(1);
        m_OverValue -= 1;
    }
    m_OverValue = 0;
    m_MaxOverValue = 0;
}

Health& Health::GetRootHealth()
{
    Health* root = this;
    while (root->m_ParentHealth)
        root = root->m_ParentHealth.Get();
    return *root;
}

Ref<Health> Health::GetHealthFromCollider(const Collider& collider) { return collider.Owner().Get<Health>(); }

void Health::WriteState(StateWriter& state)
{
    for (const float value : {m_Value, m_MaxValue, m_OverValue, m_MaxOverValue})
        state.Write(value);
}

void Health::ReadState(StateReader& state)
{
    for (float* value : {&m_Value, &m_MaxValue, &m_OverValue, &m_MaxOverValue})
        *value = state.Read<float>();
}
