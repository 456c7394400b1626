#include "game/player/bonuses.h"

#include "game/battle/in_game_manager.h"
#include "game/characters/player_perk.h"
#include "game/frame/global_data.h"
#include "game/frame/player_data_manager.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/player/skill_steps.h"

namespace Korvane::Bonuses {
bool Allows(bool (GameModeBase::*what)() const)
{
    const auto mode = GameModeBase::Instance();
    return !mode || ((*mode).*what)();
}

const PerkData& ActivePerk()
{
    static const PerkData beginner;
    return GlobalData::ActivePerk ? *GlobalData::ActivePerk : beginner;
}

bool HasPrivilege(PerkType perk) { return ActivePerk().perkType == perk && ActivePerk().HasPrivilege(); }

bool HasPerk(PerkType perk)
{
    return GlobalData::ActivePerk && GlobalData::ActivePerk->perkType == perk && Allows(&GameModeBase::AllowPerkBonuses);
}

bool IsPrivileged(int playerNumber, PerkType perk)
{
    return Allows(&GameModeBase::AllowPerkBonuses) && PlayerPerk::Of(playerNumber).HasPrivilege(perk);
}

float ForPerk(std::span<const PerkBonus> bonuses)
{
    const auto& perk = ActivePerk();
    const auto bonus = std::ranges::find(bonuses, perk.perkType, &PerkBonus::Perk);
    if (bonus == bonuses.end())
        return 0;
    return bonus->IsPerLevel ? bonus->Value * static_cast<float>(perk.level) : bonus->Value;
}

float Of(Skill skill)
{
    const int level = InGameManager::HasInstance() ? InGameManager::Instance().GetSkillLevel(skill) : 0;
    return level > 0 ? StepOf(skill).Given * static_cast<float>(level) : 0;
}

float Learned(Skill skill) { return StepOf(skill).Given * static_cast<float>(PlayerDataManager::SavedData().GetSkillLevel(skill)); }

int CountGadgets(Equipment firstLevel)
{
    return InGameManager::HasInstance() ? InGameManager::Instance().CountGadgets(firstLevel) : 0;
}
}
