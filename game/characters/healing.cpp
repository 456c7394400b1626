#include "game/characters/healing.h"

#include "game/characters/armor.h"

namespace Korvane {
/// Heals a living target, such as a soldier or a player, and repairs its armor by the same amount. `maxOverHealShare`: how far the health
/// may exceed its maximum, as a share of it.
void HealAndRepair(Health& target, int healerViewID, float amount, HealthHealType type, float maxOverHealShare)
{
    if (target.m_HealthType != HealthType::Organic)
        return;
    if (maxOverHealShare > 0)
        target.OverHeal(healerViewID, amount, target.MaxValue() * maxOverHealShare, type);
    else
        target.Heal(healerViewID, amount, type);
    if (target.m_Armor) {
        const auto repairType = static_cast<ArmorRepairType>(type);    // items, such as medkits, have the same number in both types
        target.m_Armor->Repair(healerViewID, amount, repairType);
    }
}
}
