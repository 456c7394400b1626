// What the player brought into the match from his profile. It's read once: shots and hits ask for it all the time.

#include "game/battle/in_game_manager.h"
#include "game/equipment/item_table.h"
#include "game/frame/player_data_manager.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/online/multiplayer_manager.h"

#include <algorithm>

using namespace Korvane;

void InGameManager::CacheData()
{
    auto& profile = PlayerDataManager::SavedData();
    for (const auto skill : EnumValues<Skill>()) {
        if (skill != Skill::None)
            m_SkillLevels[skill] = profile.GetSkillLevel(skill);
    }
    const auto levelOf = [&](CharacterUpgradeType type) {
        return profile.HasCharacterUpgrade(type) ? profile.GetCharacterUpgrade(type).Level : 0;
    };
    m_CharacterGlobalDamageResistanceLevel = levelOf(CharacterUpgradeType::GlobalDamageResistance);
    m_CharacterCriticalHitLevel = levelOf(CharacterUpgradeType::CriticalHit);
    const auto mode = GameModeBase::Instance();
    for (const auto& item : Items()) {
        if (mode && item.Level == 1)
            m_Gadgets[item.Value] = mode->CountGadgets(item.Value);
    }
}

int InGameManager::GetSkillLevel(Skill skill) const
{
    const auto mode = GameModeBase::Instance();
    if (mode && !mode->AllowSkills())
        return 0;
    const auto level = m_SkillLevels.find(skill);
    if (level != m_SkillLevels.end())
        return level->second;
    Log::Error("Skill Not Found: " + EnumName(skill));
    return 0;
}

int InGameManager::CountGadgets(Equipment firstLevel) const
{
    const auto worn = m_Gadgets.find(firstLevel);
    return worn == m_Gadgets.end() ? 0 : worn->second;
}

bool InGameManager::HasAbility(AbilityType ability) const
{
    return !Multiplayer::MultiplayerManager::IsMatchShared && std::ranges::count(m_Abilities, ability) > 0;
}
