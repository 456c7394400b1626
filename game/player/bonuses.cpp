#include "game/player/bonuses.h"

#include "game/battle/in_game_manager.h"
#include "game/frame/global_data.h"
#include "game/modes/framework/game_mode_base.h"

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

float SkillLevel(Skill skill)
{
    return InGameManager::HasInstance() ? static_cast<float>(InGameManager::Instance().GetSkillLevel(skill)) : 0;
}

int CountGadgets(Equipment firstLevel)
{
    return InGameManager::HasInstance() ? InGameManager::Instance().CountGadgets(firstLevel) : 0;
}
}
