#include "game/battle/in_game_manager.h"

#include "game/battle/in_game_unit_manager.h"
#include "game/characters/base_character_controller.h"
#include "game/frame/dependency_controller.h"
#include "game/player/player_controller.h"

#include <algorithm>

namespace {
constexpr int KillPoints = 10, MultiKillPoints = 5, ObstaclePoints = 5, AmputationPoints = 5, CarnagePoints = 15;
}

void InGameManager::OnStart()
{
    s_Instance = *this;
    m_OnKilledEnemy.Add(this, &InGameManager::HandleKilledEnemy);
    m_OnDestructedObstacle.Add(this, &InGameManager::HandleDestructedObstacle);
    InGameUnitManager::Instance().OnEnemySpawn().Add(this, &InGameManager::HandleEnemySpawn);
    DependencyController::SetLoaded("InGameManager", DependencyType::Local);
}

// The score.

void InGameManager::SetBodycount(int count)
{
    m_Bodycount = count;
    if (InGameUIManager::HasInstance())
        InGameUIManager::Instance().SetBodycountText(count);
}

void InGameManager::SetScore(int score)
{
    m_Score = score;
    if (InGameUIManager::HasInstance())
        InGameUIManager::Instance().SetScoreText(score);
}

void InGameManager::GiveScore(GotScoreType type, int points)
{
    AddScore(points);
    if (InGameUIManager::HasInstance())
        InGameUIManager::Instance().ShowGotScoreText(type, points);
}

void InGameManager::HandleKilledEnemy(int attackerViewID, int weaponViewID, Korvane::Weapon::WeaponType weaponType,
                                      const std::vector<int>& killed)
{
    const int count = static_cast<int>(killed.size());
    SetBodycount(m_Bodycount + count);
    GiveScore(GotScoreType::Killed, KillPoints * count);
    if (count > 1)
        GiveScore(GotScoreType::MultiKill, MultiKillPoints * (count - 1));
    const auto attacker = NetworkIdentity::Find(attackerViewID);
    if (const auto player = attacker ? attacker->Get<Korvane::PlayerController>() : nullptr)
        player->SendTo(attacker->Owner(), "ProcessKill", weaponViewID, static_cast<uint8_t>(weaponType), killed);
}

void InGameManager::HandleDestructedObstacle(int, int, Korvane::Weapon::WeaponType, const std::vector<int>& destroyed)
{
    GiveScore(GotScoreType::Destruction, ObstaclePoints * static_cast<int>(destroyed.size()));
}

void InGameManager::HandleEnemySpawn(SceneObject& enemy)
{
    if (const auto humanoid = enemy.Get<HumanoidBaseController>())
        humanoid->OnBodyAmputated().Add(this, [this](const std::string&) { GiveScore(GotScoreType::Brutal, AmputationPoints); });
}

void InGameManager::IncreaseCarnageCount()
{
    ++m_CarnageCount;
    GiveScore(GotScoreType::Carnage, CarnagePoints);
}

void InGameManager::WriteState(StateWriter& state)
{
    state.Write(m_Bodycount);
    state.Write(m_CarnageCount);
    state.Write(m_Score);
}

void InGameManager::ReadState(StateReader& state)
{
    SetBodycount(state.Read<int>());
    m_CarnageCount = state.Read<int>();
    SetScore(state.Read<int>());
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
