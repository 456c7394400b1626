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
bool IsValidAmount(float amount) { return std::isfinite(amount) && amount >= 0; }
}

void Health::OnCreate()
{
    // Other machines request damage and healing; the owner's machine applies them.
    Receive("TakeDamage", &Health::HandleDamageRequest, From::Anyone);
    Receive("Heal", &Health::Heal, Authority::AllowedHealers(*this));
    Receive("OverHeal", &Health::OverHeal, Authority::AllowedHealers(*this));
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

/// Applies damage that another machine requests. Refuses the request if its sender may not make it, or if this machine doesn't own the
/// object.
void Health::HandleDamageRequest(int attackerViewID, int weaponViewID, float amount, DamageType damageType, float damageGiverDistance,
                                 SpecialDamageType specialDamageType, int passed)
{
    // The owner and the master may request any damage. Other players may only burn enemies, because a fire runs on the machine of the
    // player who lit it. The hits of their weapons go to the master, which checks them and requests the damage itself.
    const auto* character = CharacterController();
    const bool isEnemy = character && character->m_UnitTeam == UnitTeam::Enemy;
    const bool isBurningEnemy = isEnemy && damageType == DamageType::Burning && amount <= DamageGiver::MaxBurningDamage;
    const bool isAcceptedTick = isBurningEnemy && (!Burning() || Burning()->TryAcceptRemoteTick());
    const bool isAllowed = isAcceptedTick || Authority::IsOwnerOrMaster(*this, Caller());
    if (!IsMine() || !isAllowed) {
        Log::Warning("Refused damage to \"" + Object().Name() + "\" that player " + std::to_string(Caller()) + " requested");
        return;
    }
    const bool wasAlive = Alive();
    TakeDamage({.AttackerViewID = attackerViewID,
                .SourceWeaponViewID = weaponViewID,
                .Damage = amount,
                .DamageType = damageType,
                .SpecialDamageType = specialDamageType,
                .DamageGiverDistance = damageGiverDistance,
                .PiercedTargets = passed});
    // The machine of the player who lit the fire doesn't know of the death yet, so the kill is credited here.
    if (isBurningEnemy && wasAlive && m_Dead)
        CharacterCondition::Burning::CreditKill(attackerViewID, weaponViewID, *this);
}

/// On the owner's machine: applies a hit. The character's protections reduce its damage, then the armor does. A part of a larger object
/// passes the hit on to that object.
void Health::TakeDamage(DamageInfo hit)
{
    if (m_Dead || !IsValidAmount(hit.Damage))
        return;
    const bool isPartOfLargerObject = m_ParentHealth != nullptr;    // the larger object then takes the damage
    if (!isPartOfLargerObject &&
        Authority::TryForwardToOwner(*this, "TakeDamage", hit.AttackerViewID, hit.SourceWeaponViewID, hit.Damage, hit.DamageType,
                                     hit.DamageGiverDistance, hit.SpecialDamageType, hit.PiercedTargets))
        return;
    if (m_HealthParameterFunction)
        hit.Damage = m_HealthParameterFunction(hit);    // reduces it by the character's own protections, such as boosts
    if (isPartOfLargerObject) {
        m_ParentHealth->TakeDamage(hit);
        return;
    }
    if (m_Armor)
        hit.Damage = m_Armor->Absorb(hit);     // the rest that the armor lets through
    m_Value -= ConsumeOverHeal(hit.Damage);    // the hit points above the maximum are lost first
    SetAttackerSide(hit);                      // for the listeners of `OnHit`
    m_OnHit.Raise(*this, hit);
    const bool isKilledByThisHit = m_Value <= 0 && !m_Dead;    // a listener of `OnHit` may have killed the object already
    if (isKilledByThisHit) {
        m_Dead = true;
        m_OnDead.Raise(*this, hit.AttackerViewID, hit.DamageType, hit.DamageGiverDistance);
    }
}

/// Sets `OwnerTeam` and `OwnedByPlayer`, if the attacker is a character that still exists.
void Health::SetAttackerSide(DamageInfo& hit)
{
    const auto attacker = NetworkIdentity::Find(hit.AttackerViewID);
    const auto character = attacker ? attacker->Get<BaseCharacterController>() : nullptr;
    if (!character)
        return;
    hit.OwnerTeam = character->m_UnitTeam;
    hit.OwnedByPlayer = InGameManager::Instance().IsPlayer(hit.AttackerViewID);
}

/// Takes the damage from the hit points above the maximum. Returns the damage that they couldn't absorb.
float Health::ConsumeOverHeal(float damage)
{
    if (m_OverValue <= 0)
        return damage;
    m_OverValue -= damage;
    if (m_OverValue >= 0)
        return 0;
    const float remainingDamage = -m_OverValue;
    m_OverValue = 0;
    m_MaxOverValue = 0;    // the next healing sets its own limit
    return remainingDamage;
}

void Health::Kill()
{
    constexpr float lethalDamage = std::numeric_limits<float>::max();
    TakeDamage({.Damage = lethalDamage, .DamageType = DamageType::System});
}

void Health::Heal(int healerViewID, float amount, HealthHealType healType)
{
    if (!IsValidAmount(amount) || Authority::TryForwardToOwner(*this, "Heal", healerViewID, amount, healType))
        return;
    const float healed = std::min(amount, m_MaxValue - m_Value);
    m_Value += healed;
    m_OnHeal.Raise(*this, healerViewID, healType, healed);
}

/// Heals, even beyond the maximum. The hit points above it are at most `maxOverValue`, and fade with time.
void Health::OverHeal(int healerViewID, float amount, float maxOverValue, HealthHealType healType)
{
    if (!IsValidAmount(amount) || !IsValidAmount(maxOverValue))
        return;
    if (Authority::TryForwardToOwner(*this, "OverHeal", healerViewID, amount, maxOverValue, healType))
        return;
    if (m_Value < m_MaxValue)    // the healer gets no credit for a target with full health
        InGameManager::Instance().CreditHealing(healerViewID, ViewId());
    float healedUpToMax = amount;
    m_Value += amount;
    if (m_Value >= m_MaxValue) {
        const float excess = m_Value - m_MaxValue;
        m_Value = m_MaxValue;
        healedUpToMax -= excess;
        AddOverValue(excess, maxOverValue);
    }
    m_OnHeal.Raise(*this, healerViewID, healType, healedUpToMax);
}

/// Adds hit points above the maximum health, up to `limit`, or up to the limit of an earlier healing if that was higher.
void Health::AddOverValue(float hitPoints, float limit)
{
    const float allowedLimit = std::min(limit, m_MaxValue);    // at most doubles the health
    m_MaxOverValue = std::max(m_MaxOverValue, allowedLimit);
    m_OverValue = std::min(m_OverValue + hitPoints, m_MaxOverValue);
    if (!m_CoReduceOverHeal.IsRunning())
        m_CoReduceOverHeal = Start(CoReduceOverHeal());
}

/// Lets the hit points above the maximum fade with time.
Routine Health::CoReduceOverHeal()
{
    // The same number for all characters. It belongs to the field medic, because only this perk can heal beyond the maximum.
    const float lossPerSecond = PrivilegeChange(PerkType::FieldMedic, PerkStat::OverHealFadePerSecond);
    while (m_OverValue > 0) {
        co_await Seconds(1);
        m_OverValue -= lossPerSecond;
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

Ref<Health> Health::GetHealthFromCollider(const Collider& collider) { return collider.BodyObject().Get<Health>(); }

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
