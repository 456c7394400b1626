#include "game/characters/healing.h"

#include "game/characters/armor.h"
#include "game/characters/authority.h"
#include "game/characters/base_character_controller.h"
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

std::function<bool(int sender)> FromHelpersOf(const NetworkComponent& thing)
{
    return [&thing](int sender) {
        const auto character = thing.Get<Korvane::BaseCharacterController>();
        return !character || character->m_UnitTeam != Korvane::UnitTeam::Enemy || Authority::OwnerOrMaster(thing)(sender);
    };
}
