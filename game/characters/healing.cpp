#include "game/characters/healing.h"

#include "game/characters/armor.h"

namespace Korvane {
/// Heals a living target, such as a soldier or a player, and repairs its armor by the same amount. `item`: what heals, for example a
/// medkit. `maxOverHealShare`: how far the health may exceed its maximum, as a share of it.
void HealAndRepair(Health& target, int healerViewID, float amount, HealthHealType item, float maxOverHealShare)
{
    if (target.m_HealthType != HealthType::Organic)
        return;
    if (maxOverHealShare > 0)
        target.OverHeal(healerViewID, amount, target.MaxValue() * maxOverHealShare, item);
    else
        target.Heal(healerViewID, amount, item);
    if (target.m_Armor) {
        const auto repairType = static_cast<ArmorRepairType>(item);    // each item has the same number in both enums
        target.m_Armor->Repair(healerViewID, amount, repairType);
    }
}
}
