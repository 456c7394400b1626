#pragma once

#include "engine/core/event.h"
#include "engine/room/network_component.h"
#include "game/battle/in_game_ui_manager.h"
#include "game/frame/singletons.h"
#include "game/kinds/ability_type.h"
#include "game/kinds/chat.h"
#include "game/kinds/weapon_type.h"
#include "game/weapons/remote_shot_check.h"

#include <vector>

namespace Korvane {
class GameModeBase;
class PlayerController;
namespace Weapon {
class WeaponBase;
}
namespace Events {
/// Arguments: the view ids of the attacker and the weapon, the weapon's type, and the view ids of everything that this one shot, explosion
/// or fire has killed or destroyed.
using KillEvent = Event<int, int, Weapon::WeaponType, const std::vector<int>&>;
using PlayerEvent = Event<PlayerController&>;
}

/// Runs the match: its players, score, pause, chat and end. The functions are spread over several source files,
/// which the comments below name.
class InGameManager : public SceneManager<InGameManager, NetworkComponent> {
public:
    // in_game_manager.cpp: begin and pause

    /// Whether the match has begun: the local player has a soldier, and everything is set up. Code that needs the match waits with
    /// `CoAwaitBegin`.
    static bool HasBegun() { return HasInstance() && Instance().m_HasBegun; }
    /// Waits until the match has begun. Doesn't wait if it has begun already.
    static Routine CoAwaitBegin();
    void PauseGame();
    void ResumeGame();
    bool Paused() const { return m_Paused; }
    Event<>& OnGamePause() { return m_OnGamePause; }
    Event<>& OnGameResume() { return m_OnGameResume; }
    /// Whether the player has bought this ability for the match. Always false in multiplayer matches.
    bool HasAbility(AbilityType ability) const;
    /// Sets the speed of the game time; 1 is normal. During a single-player pause, it takes effect when the match goes on.
    void SetWorldTimeScale(float scale);

    // match_settlement.cpp: the end

    /// Call it when the match is won. The players who are in the room now count for the reward, even if they leave before it is paid.
    void RecordTeamAtVictory() { m_TeamAtVictory = Team::InRoom(); }
    /// Leaves the battle: pays what the match has brought, whether it was won or lost, and opens the next scene. Has no effect when called
    /// again. To end the match as won or lost, call `GameModeBase::GameClear` or `MissionFail`.
    void GameOver();
    Event<>& OnGameOver() { return m_OnGameOver; }

    // best_records.cpp: the local player's records in the profile, for the damage of one hit and for the health ("vital"). They only change
    // if `value` is higher.
    static void UpdateBestDamage(const Weapon::WeaponBase& weapon, float value);
    static void UpdateBestVital(float value);

    // match_players.cpp: the characters of all players, in the order in which `AddPlayer` has added them
    struct Player {
        int Number;    // the player's number in the room
        Ref<PlayerController> Character;
    };
    const std::vector<Player>& Players() const { return m_Players; }
    /// Registers the character of a player. Throws an error if the player already has another one.
    void AddPlayer(int playerNumber, PlayerController& character);
    Ref<PlayerController> GetPlayerControllerByViewID(int viewID) const;
    Ref<PlayerController> GetPlayerControllerByActorNumber(int playerNumber) const;
    Ref<PlayerController> GetMasterPlayerController() const;
    std::vector<Ref<PlayerController>> GetAlivePlayers() const;
    /// Whether this position is above the ground of the level. Another player's machine could report any position, and whoever respawned
    /// there would fall to death.
    static bool IsInLevel(Vec2 position);
    /// Whether the object with this view id is a player's character.
    bool IsPlayer(int viewID) const { return GetPlayerControllerByViewID(viewID) != nullptr; }
    // While the local player is dead, the camera follows another player. These functions switch to the previous or next living one.
    void FollowPreviousPlayer() { FollowPlayer(-1); }
    void FollowNextPlayer() { FollowPlayer(1); }
    // The characters call these two functions, which only raise the events below.
    void SetPlayerDead(PlayerController& player) { m_OnPlayerDead.Raise(player); }
    void SetPlayerSpawned(PlayerController& player) { m_OnPlayerSpawned.Raise(player); }
    Events::PlayerEvent& OnPlayerDead() { return m_OnPlayerDead; }
    Events::PlayerEvent& OnPlayerSpawned() { return m_OnPlayerSpawned; }
    Events::PlayerEvent& OnPlayerLeft() { return m_OnPlayerLeft; }

    /// Limits how often each remote player can fire. The keys are the players' numbers in the room.
    std::map<int, Weapon::RemoteShotLimits> m_RemoteShotLimits;

    // match_score.cpp: the score of all players together. The master counts it and sends it to the other machines.

    /// Must be raised on the master after a shot, an explosion or a fire has killed enemies. Then the score grows, and the attacker's
    /// machine processes the kills (`PlayerController::ProcessKill`). This event pays no bounties: `GameModeBase::Reward` gives them to all
    /// players.
    Events::KillEvent& OnKilledEnemy() { return m_OnKilledEnemy; }
    Events::KillEvent& OnDestructedObstacle() { return m_OnDestructedObstacle; }
    int Bodycount() const { return m_Bodycount; }
    /// Called at the end of a match. Later kills and bounties don't count, because they might reach the other machines too late to be paid.
    void StopCountingKills() { m_IsCountingKills = false; }
    bool IsCountingKills() const { return m_IsCountingKills; }
    int Score() const { return m_Score; }
    void AddScore(int points) { SetScore(m_Score + points); }
    /// Adds points and shows the players the reason.
    void GiveScore(GotScoreType type, int points);
    /// Counts an enemy whom an explosion has torn apart, and gives points for it.
    void IncreaseCarnageCount();
    /// Adds kills to the statistics in the local player's profile, and unlocks the achievements for them.
    static void IncreaseKillCount(Weapon::WeaponType weaponType, int kills);
    /// Reports to the healer's machine that its player has healed somebody else, which earns experience.
    void CreditHealing(int healerViewID, int healedViewID);
    // What the local player has earned in this match.
    int m_PerkBonusEXP = 0;
    int m_CollectedCash = 0, m_CollectedSouls = 0, m_CollectedGifts = 0;    // numbers of picked up items

    // match_chat.cpp: the chat
    void SendChatMessage();
    void SendQuickMessage(Multiplayer::Chat::QuickMessageType message);

    void WriteState(StateWriter& state) override;
    void ReadState(StateReader& state) override;

private:
    // in_game_manager.cpp
    StartOrder GetStartOrder() const override { return StartOrder::Manager; }
    void OnEnable() override;
    void OnStart() override;
    void OnFrame() override;
    void OnPause(bool) override;
    void OnDisable() override { StopListeningToRoom(); }    // not only in a room: the player may have left it already
    void OnDestroy() override;
    Routine CoPrepare();
    void InitializeGame();
    void PrepareDisplay();
    void ShowPerk();
    void ShowPerkAbility();
    void ShowAbilities();
    void Begin();
    static void PlayBattleMusic();    // match_music.cpp

    // match_players.cpp
    template <class Test>
    Ref<PlayerController> FindCharacter(Test test) const;
    void FollowPlayer(int step);
    template <class Visit>
    void ForEachRoomEvent(Visit visit);
    void ListenToRoom();
    void StopListeningToRoom();
    void HandlePlayerLeft(const RoomPlayer& leaver);
    void HandleMasterChanged(const RoomPlayer& master);
    void HandleDisconnect(const std::string&) { GameOver(); }

    // match_score.cpp
    void HandleKilledEnemy(int attackerViewID, int weaponViewID, Weapon::WeaponType weaponType, const std::vector<int>& killed);
    void HandleDestructedObstacle(int attackerViewID, int weaponViewID, Weapon::WeaponType weaponType, const std::vector<int>& destroyed);
    void HandleEnemySpawn(SceneObject& enemy);
    void SetBodycount(int count);
    void SetScore(int score);

    // match_settlement.cpp

    /// Facts about the players in the room that raise the reward.
    struct Team {
        int Players;
        int PrivilegedTacticians;
        static Team InRoom();
    };
    void ApplyResult(GameModeBase& mode);

    // match_chat.cpp
    void InitMultiplayerControls();
    void UpdateChat();
    void HandleMessageReceive(Multiplayer::Chat::MessageType kind, int sender, const std::string& text);

    bool m_HasBegun = false, m_Paused = false, m_GameOver = false;
    float m_WorldTimeScale = 1;
    double m_BeganAt = 0;    // on the clock of `Time::Now`
    float m_PlayTime = 0;    // seconds without pauses
    Event<> m_OnGamePause, m_OnGameResume, m_OnGameOver;

    std::vector<Player> m_Players;
    Events::PlayerEvent m_OnPlayerDead, m_OnPlayerSpawned, m_OnPlayerLeft;

    std::vector<AbilityType> m_Abilities;
    std::optional<Team> m_TeamAtVictory;    // the players in the room at the moment of the victory; empty before

    Events::KillEvent m_OnKilledEnemy, m_OnDestructedObstacle;
    bool m_IsCountingKills = true;
    int m_Bodycount = 0, m_CarnageCount = 0, m_Score = 0;

    int m_UnreadMessages = 0;
};
}
