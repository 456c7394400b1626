#pragma once

#include "engine/core/event.h"
#include "engine/room/network_component.h"
#include "game/battle/in_game_ui_manager.h"
#include "game/frame/singletons.h"
#include "game/kinds/ability_type.h"
#include "game/kinds/chat.h"
#include "game/kinds/weapon_type.h"
#include "game/weapons/friends_shot.h"

#include <vector>

namespace Korvane {
class GameModeBase;
class PlayerController;
namespace Weapon {
class WeaponBase;
}
namespace Events {
/// Attacker, weapon, its category, and the characters that one event killed, all by their ids.
using KillEvent = Event<int, int, Weapon::WeaponType, const std::vector<int>&>;
using PlayerEvent = Event<PlayerController&>;
}

/// The match itself: who plays, what was killed, how it rests and ends. Each duty has a file of its own.
class InGameManager : public SceneManager<InGameManager, NetworkComponent> {
public:
    // in_game_manager.cpp: how it begins, rests and goes on
    /// True once the player at this machine has his soldier. Before that nobody may fight, and nothing may be given: wait with
    /// `CoAwaitBegin`.
    static bool HasBegun() { return HasInstance() && Instance().m_HasBegun; }
    /// Ends when the match has begun; at once if it has already.
    static Routine CoAwaitBegin();
    void PauseGame();
    void ResumeGame();
    bool Paused() const { return m_Paused; }
    Event<>& OnGamePause() { return m_OnGamePause; }
    Event<>& OnGameResume() { return m_OnGameResume; }
    /// Whether a help was bought for this battle; friends in a room play without.
    bool HasAbility(AbilityType ability) const;
    /// How fast the clock of this match runs, after a pause if there is one.
    void SetWorldTimeScale(float scale);

    // match_settlement.cpp
    /// The match is won: whoever is in the room now counts for its reward, though the room may end before that is paid.
    void RememberComrades() { m_WonWith = Comrades::InRoom(); }
    /// Ends the match, once.
    void GameOver();
    Event<>& OnGameOver() { return m_OnGameOver; }

    // best_records.cpp: of the player at this machine, for life. What isn't better is ignored.
    static void UpdateBestDamage(const Weapon::WeaponBase& weapon, float value);
    static void UpdateBestVital(float value);

    // match_players.cpp: the players' characters, in the order in which they came
    struct Player {
        int Number;    // in the room
        Ref<PlayerController> Character;
    };
    const std::vector<Player>& Players() const { return m_Players; }
    /// Each player has one character for the whole match.
    void AddPlayer(int playerNumber, PlayerController& character);
    Ref<PlayerController> GetPlayerControllerByViewID(int viewID) const;
    Ref<PlayerController> GetPlayerControllerByActorNumber(int playerNumber) const;
    Ref<PlayerController> GetMasterPlayerController() const;
    std::vector<Ref<PlayerController>> GetAlivePlayers() const;
    /// Whether this id is that of a player's character.
    bool IsPlayer(int viewID) const { return GetPlayerControllerByViewID(viewID) != nullptr; }
    /// The camera of somebody who has fallen goes on to the next of the living.
    void FollowPreviousPlayer() { FollowPlayer(-1); }
    void FollowNextPlayer() { FollowPlayer(1); }
    void SetPlayerDead(PlayerController& player) { m_OnPlayerDead.Raise(player); }
    void SetPlayerSpawned(PlayerController& player) { m_OnPlayerSpawned.Raise(player); }
    Events::PlayerEvent& OnPlayerDead() { return m_OnPlayerDead; }
    Events::PlayerEvent& OnPlayerSpawned() { return m_OnPlayerSpawned; }
    Events::PlayerEvent& OnPlayerLeft() { return m_OnPlayerLeft; }

    /// Of friends, by their numbers in the room.
    std::map<int, Weapon::FriendsFire> m_FriendsFire;

    // match_score.cpp: what all players did together. The master counts, the others are told.
    /// Whom a shot, blast or fire has killed: it counts for the score, and for the perk of whoever fired
    /// (`PlayerController::ProcessKill`). What all players are paid for a death comes by `GameModeBase::Reward`.
    Events::KillEvent& OnKilledEnemy() { return m_OnKilledEnemy; }
    Events::KillEvent& OnDestructedObstacle() { return m_OnDestructedObstacle; }
    int Bodycount() const { return m_Bodycount; }
    /// The body count and the bounties end here: friends might hear of later ones too late to be paid for them.
    void StopCounting() { m_IsCounting = false; }
    bool IsCounting() const { return m_IsCounting; }
    int Score() const { return m_Score; }
    /// A mode's own points.
    void AddScore(int points) { SetScore(m_Score + points); }
    /// And says what for.
    void GiveScore(GotScoreType type, int points);
    void IncreaseCarnageCount();
    /// In the profile of the player at this machine.
    static void IncreaseKillCount(Weapon::WeaponType weaponType, int kills);
    /// Experience for the local player if it was he who healed somebody else.
    void CreditOverHeal(int healerViewID, int healedViewID);
    // What the player at this machine gathered in this match.
    int m_PerkBonusEXP = 0;
    int m_CollectedCash = 0, m_CollectedSouls = 0, m_CollectedGifts = 0;    // pick-ups

    // match_chat.cpp
    void SendChatMessage();
    void SendQuickMessage(Multiplayer::Chat::QuickMessageType message);

    void WriteState(StateWriter& state) override;
    void ReadState(StateReader& state) override;

private:
    // in_game_manager.cpp
    StartOrder WhenToStart() const override { return StartOrder::Manager; }
    void OnEnable() override;
    void OnStart() override;
    void OnFrame() override;
    void OnPause(bool) override;
    void OnDisable() override { StopListeningToRoom(); }    // the room may have ended before the battle does
    void OnDestroy() override;
    Routine CoPrepare();
    void InitializeGame();
    void PrepareDisplay();
    void ShowPerk();
    void ShowAbilities();
    void Begin();
    static void PlayBattleMusic();    // match_music.cpp

    // match_players.cpp
    template <class Test>
    Ref<PlayerController> FindPlayer(Test test) const;
    void FollowPlayer(int step);
    template <class Use>
    void ForEachRoomEvent(Use use);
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
    struct Comrades {
        int Players, PrivilegedTacticians;
        static Comrades InRoom();
    };
    void Settle(GameModeBase& mode);

    // match_chat.cpp
    void InitMultiplayerControls();
    void UpdateChat();
    void HandleMessageReceive(Multiplayer::Chat::MessageType kind, int sender, const std::string& text);

    bool m_HasBegun = false, m_Paused = false, m_GameOver = false;
    float m_WorldTimeScale = 1;
    float m_PlayTime = 0;    // seconds that were really played
    Event<> m_OnGamePause, m_OnGameResume, m_OnGameOver;

    std::vector<Player> m_Players;
    Events::PlayerEvent m_OnPlayerDead, m_OnPlayerSpawned, m_OnPlayerLeft;

    std::vector<AbilityType> m_Abilities;
    std::optional<Comrades> m_WonWith;

    Events::KillEvent m_OnKilledEnemy, m_OnDestructedObstacle;
    bool m_IsCounting = true;
    int m_Bodycount = 0, m_CarnageCount = 0, m_Score = 0;

    int m_UnreadMessages = 0;
};
}
