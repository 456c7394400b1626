#pragma once

#include "engine/room/network_component.h"
#include "game/kinds/game_mode.h"
#include "game/kinds/mission_failure_type.h"
#include "game/modes/framework/bounty.h"
#include "game/player/player_kit.h"

#include <optional>

namespace Korvane {
class HumanoidCharacterController;

class BaseCharacterController;
struct ModeFacts;
class PlayerController;
namespace Item {
class ItemBox;
class MasterControlledItemBox;
}

/// Base class of all game modes. A mode contains the rules of a match. It starts its own routines in `OnGameStart` and ends the match
/// with `GameClear` or `MissionFail`. Its row in the table of modes (`mode_table.h`) says what it pays. The master runs the rules and
/// sends the results to the other machines.
class GameModeBase : public NetworkComponent {
public:
    /// Null outside a match.
    static Ref<GameModeBase> Instance() { return s_Instance; }

    // Set by the scene.
    std::vector<Ref<SceneObject>> m_PlayerSpawnPoints;    // players get them in the order of their `PlayerID`
    bool m_Sandbox = false;                               // true: enemies drop no cash, but all other items on any difficulty
    bool m_ShouldDecalStay = true;                        // whether blood leaves marks on walls

    const ModeFacts& Facts() const { return m_Facts; }
    Korvane::GameMode GameMode() const;
    /// The kills in the bounties so far. At the end of the match, the lifetime kills in the profile of each player grow by this number.
    int Kills() const;
    // The sums of the bounties so far, without the basic reward of the mode (`ModeFacts`).
    int ExtraCashReward() const;
    int ExtraEXPReward() const;

    bool IsGameOver() const { return m_GameOver; }
    /// Whether the match was won.
    bool IsCleared() const { return m_Clear; }
    bool IsSandboxMode() const { return m_Sandbox; }
    /// Ends the match as won. The master sends the call to the other machines, too.
    void GameClear();
    /// Ends the match as lost, but only on this machine. To end it for all players, the master calls
    /// `Send("MissionFail", To::All, type)`.
    void MissionFail(MissionFailureType type);
    /// Returns why the match was lost. Returns null if it was won, if the player left, or if it still goes on.
    std::optional<MissionFailureType> Failure() const { return m_Clear ? std::nullopt : m_Failure; }
    /// Ends the battle after this delay: `InGameManager::GameOver` pays the rewards and leaves the battle.
    void ShowGameOver(float seconds);
    static std::string GetMissionFailureText(MissionFailureType type);
    /// Returns where a player at `from` has to go next, or null if there is nothing to do but wait. Only `Autopilot` asks for it. By
    /// default it is the position of the nearest enemy.
    virtual std::optional<Vec2> GetObjective(Vec2 from) const;

    virtual Vec2 GetPlayerSpawnPoint(int playerID) const;
    /// Returns the position of another living player, or the spawn point if there is none.
    virtual Vec2 GetPlayerRespawnPoint(int playerID) const;

    /// Returns what the local player brings into the next life, such as weapons, health and bonuses. By default it comes from the profile.
    virtual PlayerKit DescribePlayer() const { return PlayerKit::OfProfile(); }
    /// Returns the position of a player. If the player hides, returns that of the hiding place, because the character itself was moved
    /// far below the ground.
    virtual Vec2 GetPositionOrHidingPlace(const PlayerController& player) const;
    /// Returns the seconds from the local player's death to the respawn.
    virtual int GetPlayerRespawnTime() const;
    virtual bool MayRespawn() const { return !m_GameOver; }
    /// Returns the number of players in the room; 1 in single play.
    static int PlayerCount();

    // Supply boxes, which fall from the sky.

    /// Drops ammo boxes for all players: each gets `supplyCount` boxes, at `spawnPos` or, without it, high above the player. Does nothing
    /// on machines other than the master.
    void CreateAmmoSupplyBox(int supplyCount, Vec2 spawnPos = {});
    /// Drops a box for the local player only, at most `randomOffset` units beside `position`. The caller sets its content.
    static Item::ItemBox& CreateSupplyBox(Vec2 position = GetSupplyAirDropPosition(), float randomOffset = 3);
    /// Drops ammo boxes for the local player only. `spawnPos` must be more than 3 units above the ground, so that no box begins below it.
    static void CreateSupplyBoxAt(Vec2 spawnPos, int supplyCount);
    /// Drops a box that all players share, at most `randomOffset` units beside `position`. The caller sets its content.
    static Item::MasterControlledItemBox& CreateMasterSupplyBox(Vec2 position = GetSupplyAirDropPosition(), float randomOffset = 3);
    /// Returns a position high above the local player.
    static Vec2 GetSupplyAirDropPosition();
    /// Returns the number of boxes for this match, if a match of standard length has `supplyCount`.
    static int GetSupplyCountBasedOnGameLength(int supplyCount);
    /// Returns the seconds until a player can use the same cabinet again.
    float ResupplyCabinetReuseTime() const { return m_ResupplyCabinetReuseTime; }

    // Seasonal events.
    std::vector<Ref<SceneObject>> m_HalloweenEventMapObjects, m_ChristmasEventMapObjects;    // decorations; set by the scene
    /// When the soldier dies, it may drop a soul.
    void ApplyHalloweenEventSoulDrop(HumanoidCharacterController& soldier);
    /// When the soldier dies, it may drop a present.
    void ApplyChristmasEventPresentDrop(HumanoidCharacterController& soldier);

protected:
    explicit GameModeBase(Korvane::GameMode mode);
    /// For test scenes, which have no row in the table of modes.
    explicit GameModeBase(const ModeFacts& facts) : m_Facts(facts) {}

    // Hooks for the modes, in the order of the calls.
    virtual void OnAwake() {}                     // called while the scene is built
    virtual Routine CoPrepare() { co_return; }    // runs when all players have their weapons, behind the black screen
    virtual void OnGameStart() {}                 // called when the match begins
    virtual void OnUpdate() {}                    // called in each frame

    /// Gives all players the cash, the EXP and the kills of the bounty `times` times; a negative number takes them back. The score is
    /// added once, whatever `times` is. Does nothing on machines other than the master.
    void Reward(const Bounty& bounty, int times = 1);
    /// Gives all players the bounty when the unit dies, no matter what has killed it. The player who has killed it gets the rewards of
    /// `InGameManager::OnKilledEnemy` as well.
    void RewardWhenDead(BaseCharacterController& unit, const Bounty& bounty);
    /// From now on the match is lost when no player is alive. The base class calls it for all modes without
    /// `ModeTrait::ContinuesWithoutPlayers`. The others may call it themselves, once and only on the master.
    void FailWhenAllPlayersDead();
    /// From now on a lone player respawns after `GetPlayerRespawnTime()`. Players in a room do so in any case.
    void EnableLonePlayerRespawn();
    /// Returns the reason that is shown when the death of a lone player ends the match.
    virtual MissionFailureType GetFailureOnDeath() const { return MissionFailureType::PlayerDead; }

    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;

    static constexpr int CertainDrop = 100;    // percent; the chance of an item that a supply box always contains

    float m_ResupplyCabinetReuseTime = 90;    // seconds

private:
    // Defined in game_mode_base.cpp:
    Routine CoSetUp();
    Routine CoBeginMatch();
    static void SpawnPlayer(Vec2 position);
    Ref<PlayerController> FindPlayerToJoin() const;
    void HandleLonePlayerDead();
    void FailIfAllPlayersDead();
    void DetectGhosting();
    void ApplyGhostingPenalty();
    void EndFight();
    Routine CoStopCountingKills();
    Routine CoGameClear();
    void ShowFailure(MissionFailureType type);

    // match_end_effects.cpp
    static void PlayDefeatEffects();
    static void PlayVictoryEffects();

    // rewards.cpp
    void SyncReward(GotScoreType message, int score, float cash, float exp, int kills, int times);
    template <class T>
    int SumOfBounties(T Bounty::* field) const;

    void CreateAmmoSupplyBoxInternal(int supplyCount, Vec2 spawnPos);    // supplies.cpp
    void InitGameEvents();                                               // seasonal_drops.cpp

    inline static Ref<GameModeBase> s_Instance;
    const ModeFacts& m_Facts;
    bool m_GameOver = false, m_Clear = false;
    std::optional<MissionFailureType> m_Failure;

    Vec2 m_LastPlayerPosition;
    float m_NoMovementTime = 0;    // seconds since the local player last moved
    bool m_GhostWarned = false;

    struct GivenBounty {
        Korvane::Bounty Bounty;
        int Times;    // how often the players have got it
    };
    std::vector<GivenBounty> m_GivenBounties;    // equal bounties share one entry
};
}
