#include "game/characters/healing.h"

#include "game/characters/armor.h"
#include "game/frame/game_settings.h"

void HealAndRepair(Health& target, int healerViewID, float amount, HealthHealType type, bool overHeals)
{
    if (target.m_HealthType != HealthType::Organic)
        return;
    if (overHeals)
        target.OverHeal(healerViewID, amount, target.MaxValue() * GameSettings::PrivilegeFieldMedicOverhealRate, type);
    else
        target.Heal(healerViewID, amount, type);
    if (target.m_Armor)
        target.m_Armor->Repair(healerViewID, amount, static_cast<ArmorRepairType>(type));    // both count their sources alike
}
