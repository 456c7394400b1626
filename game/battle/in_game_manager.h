#pragma once

#include "engine/core/event.h"
#include "engine/room/network_component.h"
#include "game/battle/in_game_ui_manager.h"
#include "game/equipment/weapon_type.h"
#include "game/player/ability_type.h"
#include "game/player/skill.h"

#include <map>
#include <vector>

namespace Korvane {
class BaseCharacterController;
namespace Events {
/// Attacker, weapon, its category, and the characters that one event killed, all by their ids.
using KillEvent = Event<int, int, Weapon::WeaponType, const std::vector<int>&>;
}
}

/// The match itself: who plays, what was killed, what is counted.
class InGameManager : public NetworkComponent {
public:
    static InGameManager& Instance() { return *s_Instance; }
    static bool HasInstance() { return s_Instance != nullptr; }

    Korvane::Events::KillEvent& OnKilledEnemy() { return m_OnKilledEnemy; }
    Korvane::Events::KillEvent& OnDestructedObstacle() { return m_OnDestructedObstacle; }

    /// Settles the match, once, and leaves it.
    void GameOver();

    void PauseGame();
    void ResumeGame();
    bool Paused() const { return m_Paused; }
    Event<>& OnGamePause() { return m_OnGamePause; }
    Event<>& OnGameResume() { return m_OnGameResume; }
    /// What the clock goes back to after a pause.
    float m_WorldTimeScale = 1;

    struct Player {
        int Number;    // in the room
        Ref<Korvane::BaseCharacterController> Character;
    };
    const std::vector<Player>& Players() const { return m_Players; }
    /// The character of a player in the room, by his number there.
    void AddPlayer(int playerNumber, Korvane::BaseCharacterController& character);
    std::vector<Ref<Korvane::BaseCharacterController>> GetAlivePlayers() const;
    /// None before he is there.
    Ref<Korvane::BaseCharacterController> GetMasterPlayerController() const;
    /// Whether this id is that of a player's character.
    bool IsPlayer(int viewId) const;

    /// Of the player at this machine, as they were when the match began; 0 in a mode without skills.
    int GetSkillLevel(Korvane::Skill skill) const;
    void SetSkillLevel(Korvane::Skill skill, int level) { m_SkillLevels[skill] = level; }

    /// Whether a help was bought for this battle; friends in a room play without.
    bool HasAbility(Korvane::AbilityType ability) const;

    // What all players did together. The master counts, the others are told.
    int Bodycount() const { return m_Bodycount; }
    int CarnageCount() const { return m_CarnageCount; }
    int Score() const { return m_Score; }
    /// A mode's own points.
    void AddScore(int points) { SetScore(m_Score + points); }
    void IncreaseCarnageCount();
    /// In the profile of the player at this machine.
    static void IncreaseKillCount(Korvane::Weapon::WeaponType weaponType, int kills);

    bool HasState() const override { return true; }
    void WriteState(StateWriter& state) override;
    void ReadState(StateReader& state) override;
    // What the player at this machine gathered in this match.
    int m_PerkBonusEXP = 0;
    int m_CollectedCash = 0, m_CollectedSouls = 0, m_CollectedGifts = 0;    // pick-ups
    /// Experience for the local player if it was he who healed somebody else.
    void CreditOverHeal(int healerViewID, int healedViewID);

private:
    StartOrder WhenToStart() const override { return StartOrder::Manager; }
    void OnStart() override;
    void OnDestroy() override;
    void OnPause(bool) override;
    Routine CoGuardPause();
    void HandleKilledEnemy(int attackerViewID, int weaponViewID, Korvane::Weapon::WeaponType weaponType, const std::vector<int>& killed);
    void HandleDestructedObstacle(int attackerViewID, int weaponViewID, Korvane::Weapon::WeaponType weaponType,
                                  const std::vector<int>& destroyed);
    void HandleEnemySpawn(SceneObject& enemy);
    void SetBodycount(int count);
    void SetScore(int score);
    void GiveScore(GotScoreType type, int points);

    inline static Ref<InGameManager> s_Instance;
    Korvane::Events::KillEvent m_OnKilledEnemy;
    Korvane::Events::KillEvent m_OnDestructedObstacle;
    std::vector<Player> m_Players;
    std::map<Korvane::Skill, int> m_SkillLevels;
    std::vector<Korvane::AbilityType> m_Abilities;
    int m_Bodycount = 0, m_CarnageCount = 0, m_Score = 0;
    Event<> m_OnGamePause, m_OnGameResume;
    bool m_Paused = false, m_DetectPause = true;
    bool m_GameOver = false;
};
