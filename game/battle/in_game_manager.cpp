#include "game/battle/in_game_manager.h"

#include "game/characters/base_character_controller.h"
#include "game/frame/dependency_controller.h"
#include "game/player/player_controller.h"

#include <algorithm>

void InGameManager::OnStart()
{
    s_Instance = *this;
    DependencyController::SetLoaded("InGameManager", DependencyType::Local);
}

void InGameManager::AddPlayer(int playerNumber, Korvane::BaseCharacterController& character)
{
    m_Players[playerNumber] = character;
}

bool InGameManager::IsPlayer(int viewId) const
{
    return std::any_of(m_Players.begin(), m_Players.end(),
                       [&](const auto& player) { return player.second && player.second->ViewId() == viewId; });
}

int InGameManager::GetSkillLevel(Korvane::Skill skill) const
{
    const auto level = m_SkillLevels.find(skill);
    return level == m_SkillLevels.end() ? 0 : level->second;
}

bool InGameManager::HasAbility(Korvane::AbilityType ability) const
{
    const auto& room = RoomClient::Main();
    const bool isAlone = room.IsOffline() || !room.IsInRoom();
    return isAlone && std::find(m_Abilities.begin(), m_Abilities.end(), ability) != m_Abilities.end();
}

void InGameManager::CreditOverHeal(int healerViewID, int healedViewID)
{
    const auto player = Korvane::PlayerController::Instance();
    if (player && player->ViewId() == healerViewID && healerViewID != healedViewID)
        ++m_PerkBonusEXP;
}
