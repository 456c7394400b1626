#include "game/characters/armor.h"

#include "game/characters/authority.h"

#include <algorithm>

void Armor::OnCreate() { Receive("Repair", &Armor::Repair, From::Anyone); }

void Armor::Initialize(float armor, float maxValue)
{
    m_Value = armor;
    m_MaxValue = std::max(armor, maxValue);
}

float Armor::GetEstimatedDamage(const NetworkIdentity* attacker, float amount, Korvane::Weapon::DamageType damageType) const
{
    return m_ArmorParameterFunction ? m_ArmorParameterFunction(attacker, amount, damageType) : amount;
}

void Armor::TakeDamage(int attackerViewID, float amount, Korvane::Weapon::DamageType damageType)
{
    if (m_Value < 0)
        return;
    const float damage = GetEstimatedDamage(NetworkIdentity::Find(attackerViewID).Get(), amount, damageType);
    m_Value = std::max(m_Value - damage, 0.0f);
    m_OnHit.Raise(*this, damageType, damage);
}

void Armor::Repair(int healerViewID, float amount, ArmorRepairType repairType)
{
    if (!std::isfinite(amount) || amount < 0 || Authority::Forward(*this, m_ControlByMaster, "Repair", healerViewID, amount, repairType))
        return;
    const float repaired = std::min(amount, m_MaxValue - m_Value);
    m_Value += repaired;
    m_OnRepair.Raise(*this, repairType, repaired);
}

void Armor::WriteState(StateWriter& state)
{
    state.Write(m_Value);
    state.Write(m_MaxValue);
}

void Armor::ReadState(StateReader& state)
{
    m_Value = state.Read<float>();
    m_MaxValue = state.Read<float>();
}
