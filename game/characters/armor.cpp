#include "game/characters/armor.h"

#include "game/characters/authority.h"

#include <algorithm>

namespace Korvane {
void Armor::OnCreate() { Receive("Repair", &Armor::Repair, Authority::AllowedHealers(*this)); }

void Armor::Initialize(float armor, float maxValue)
{
    m_Value = armor;
    m_MaxValue = std::max(armor, maxValue);
}

float Armor::DamageThrough(float damage) const
{
    const float absorbed = std::min(damage * m_AbsorptionRate, std::max(m_Value, 0.0f));
    return damage - absorbed;
}

/// Lets the armor absorb its share of a hit, which costs armor points. Returns the damage that is left for the health.
float Armor::Absorb(Weapon::DamageInfo hit)
{
    if (m_Value <= 0)
        return hit.Damage;
    const float damageToHealth = DamageThrough(hit.Damage);    // armor with few points left lets more through
    Weapon::DamageInfo armorsShare = hit;
    armorsShare.Damage *= m_AbsorptionRate;    // not limited to the points that are left
    // Some protections of the character make a hit cost fewer armor points than the armor absorbs.
    const float lostPoints = m_ArmorParameterFunction ? m_ArmorParameterFunction(armorsShare) : armorsShare.Damage;
    m_Value = std::max(m_Value - lostPoints, 0.0f);
    m_OnHit.Raise(*this, hit.DamageType, lostPoints);
    return damageToHealth;
}

/// Adds armor points up to the maximum. If another player owns the object, that player's machine does it. `healerViewID`
/// isn't used, but the message to this machine contains it.
void Armor::Repair(int healerViewID, float amount, ArmorRepairType repairType)
{
    const bool isValid = std::isfinite(amount) && amount >= 0;
    if (!isValid || Authority::TryForwardToOwner(*this, "Repair", healerViewID, amount, repairType))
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
}
