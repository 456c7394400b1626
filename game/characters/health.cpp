#include "game/characters/health.h"

#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "game/battle/in_game_manager.h"
#include "game/characters/armor.h"
#include "game/characters/authority.h"
#include "game/characters/base_character_controller.h"
#include "game/characters/burning.h"
#include "game/equipment/perk_table.h"
#include "game/weapons/damage_giver.h"

#include <algorithm>
#include <limits>

namespace Korvane {
using Weapon::DamageInfo;
using Weapon::DamageType;
using Weapon::SpecialDamageType;

namespace {
bool IsAmount(float amount) { return std::isfinite(amount) && amount >= 0; }
}

void Health::OnCreate()
{
    // Whoever hits or heals asks, and the machine that decides computes.
    Receive("TakeDamage", &Health::HearDamage, From::Anyone);
    Receive("Heal", &Health::Heal, Authority::Helpers(*this));
    Receive("OverHeal", &Health::OverHeal, Authority::Helpers(*this));
}

void Health::OnDisable() { m_CoReduceOverHeal.Stop(); }

void Health::Initialize(BaseCharacterController* character, float health, float maxHealth)
{
    m_Dead = false;
    m_CharacterController = character;
    m_MaxValue = maxHealth;
    m_Value = health;
}

Ref<CharacterCondition::Burning> Health::Burning() const { return Get<CharacterCondition::Burning>(); }

/// A player is hurt by the master's word alone, or by his own. What a friend does to others goes through his weapons, which
/// the master asks; only his fires burn on his own machine. Whoever decides is asked directly: nobody passes it on.
void Health::HearDamage(int attackerViewID, int weaponViewID, float amount, DamageType damageType, float damageGiverDistance,
                        SpecialDamageType specialDamageType, int passed)
{
    const auto* soldier = CharacterController();
    const bool isFire =
        damageType == DamageType::Burning && amount <= DamageGiver::WorstBurning && soldier && soldier->m_UnitTeam == UnitTeam::Enemy;
    const bool isBelieved = isFire && (!Burning() || Burning()->HearTick());
    if (!IsMine() || (!isBelieved && !Authority::OwnerOrMaster(*this)(Caller())))
        return Log::Warning("Player " + std::to_string(Caller()) + " can't do such damage to \"" + Object().Name() + "\"");
    const bool wasAlive = Alive();
    TakeDamage({.AttackerViewID = attackerViewID,
                .SourceWeaponViewID = weaponViewID,
                .Damage = amount,
                .DamageType = damageType,
                .SpecialDamageType = specialDamageType,
                .DamageGiverDistance = damageGiverDistance,
                .Passed = passed});
    if (isFire && wasAlive && m_Dead)    // the friend who lit it can't know yet
        CharacterCondition::Burning::CreditKill(attackerViewID, weaponViewID, *this);
}

void Health::TakeDamage(DamageInfo hit)
{
    if (m_Dead || !IsAmount(hit.Damage))
        return;
    if (!m_ParentHealth && Authority::Forward(*this, "TakeDamage", hit.AttackerViewID, hit.SourceWeaponViewID, hit.Damage, hit.DamageType,
                                              hit.DamageGiverDistance, hit.SpecialDamageType, hit.Passed))
        return;
    if (m_HealthParameterFunction)
        hit.Damage = m_HealthParameterFunction(hit);
    if (m_ParentHealth)
        return m_ParentHealth->TakeDamage(hit);
    if (m_Armor)
        hit.Damage = m_Armor->Absorb(hit);
    m_Value -= ReachHitPoints(hit.Damage);

    const auto attacker = NetworkIdentity::Find(hit.AttackerViewID);
    const auto character = attacker ? attacker->Get<BaseCharacterController>() : nullptr;
    hit.OwnerTeam = character ? character->m_UnitTeam : UnitTeam::Ally;
    hit.OwnedByPlayer = character && InGameManager::Instance().IsPlayer(hit.AttackerViewID);
    m_OnHit.Raise(*this, hit);
    if (m_Value <= 0 && !m_Dead) {
        m_Dead = true;
        m_OnDead.Raise(*this, hit.AttackerViewID, hit.DamageType, hit.DamageGiverDistance);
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

void Health::Kill() { TakeDamage({.Damage = std::numeric_limits<float>::max(), .DamageType = DamageType::System}); }

void Health::Heal(int healerViewID, float amount, HealthHealType healType)
{
    if (!IsAmount(amount) || Authority::Forward(*this, "Heal", healerViewID, amount, healType))
        return;
    const float healed = std::min(amount, m_MaxValue - m_Value);
    m_Value += healed;
    m_OnHeal.Raise(*this, healerViewID, healType, healed);
}

void Health::OverHeal(int healerViewID, float amount, float maxOverValue, HealthHealType healType)
{
    if (!IsAmount(amount) || !IsAmount(maxOverValue) || Authority::Forward(*this, "OverHeal", healerViewID, amount, maxOverValue, healType))
        return;
    if (m_Value < m_MaxValue)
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
        m_OverValue -= PrivilegeChange(PerkType::FieldMedic, PerkStat::OverHealFades);    // nobody else gives any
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
}
