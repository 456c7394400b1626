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

/// The rules of the running match. Each mode derives from it: its row in the table of modes says what it pays, it starts
/// its own routine in `OnGameStart` and ends with `GameClear` or `MissionFail`. The master decides, the others follow.
class GameModeBase : public NetworkComponent {
public:
    /// None in the menus.
    static Ref<GameModeBase> Instance() { return s_Instance; }

    // Set by the scene.
    std::vector<Ref<SceneObject>> m_PlayerSpawnPoints;    // one for each player that the scene takes
    bool m_Sandbox = false;                               // a place to try things, where nothing is earned
    bool m_ShouldDecalStay = true;                        // blood stays on the walls

    // What the mode is, and what it pays.
    const ModeFacts& Facts() const { return m_Facts; }
    Korvane::GameMode GameMode() const;
    int Kills() const;
    int ExtraCashReward() const;
    int ExtraEXPReward() const;

    // The match.
    bool IsGameOver() const { return m_GameOver; }
    bool Clear() const { return m_Clear; }
    bool IsSandboxMode() const { return m_Sandbox; }
    /// Won: for everybody, if the master says so.
    void GameClear();
    /// Lost: on this machine. The master tells all players with `Send("MissionFail", To::All, type)`.
    void MissionFail(MissionFailureType type);
    /// Why it was lost. None if it was won, or if the player left.
    std::optional<MissionFailureType> Failure() const { return m_Clear ? std::nullopt : m_Failure; }
    /// Hands over to the settlement, some seconds from now.
    void ShowGameOver(float seconds);
    static std::string GetMissionFailureText(MissionFailureType type);
    /// For players made of code: where one who stands there has to get next. Unless the mode wants something else, that is the
    /// nearest enemy; none while he can only wait.
    virtual std::optional<Vec2> GetObjective(Vec2 from) const;

    virtual Vec2 GetPlayerSpawnPoint(int playerID) const;
    /// Beside a friend who still stands, if there is one.
    virtual Vec2 GetPlayerRespawnPoint(int playerID) const;

    /// What the player at this machine brings into his next life: in most modes, what he has learned and chosen.
    virtual PlayerKit DescribePlayer() const { return PlayerKit::OfProfile(); }
    /// Where a player is to be found, also while he hides.
    virtual Vec2 GetPlaceOf(const PlayerController& player) const;
    /// Until a player in a room comes back: seconds.
    virtual int GetPlayerRespawnTime() const;
    virtual bool MayRespawn() const { return !m_GameOver; }
    /// In the room now; at least the one at this machine.
    static int Players();

    // What falls from the sky.
    /// So many boxes of ammunition for each player, above himself unless a place is given. Only the master's call counts.
    void CreateAmmoSupplyBox(int supplyCount, Vec2 spawnPos = {});
    /// A box for the player at this machine. The caller fills it.
    static Item::ItemBox& CreateSupplyBox(Vec2 position = GetSupplyAirDropPosition(), float randomOffset = 3);
    static void CreateSupplyBoxAt(Vec2 spawnPos, int supplyCount);
    /// One that all players share.
    static Item::MasterControlledItemBox& CreateMasterSupplyBox(Vec2 position = GetSupplyAirDropPosition(), float randomOffset = 3);
    static Vec2 GetSupplyAirDropPosition();
    static int GetSupplyCountBasedOnGameLength(int supplyCount);
    float ResupplyCabinetReuseTime() const { return m_ResupplyCabinetReuseTime; }

    // The seasons: what hangs in the scene, and what enemies that spawn meanwhile may leave.
    std::vector<Ref<SceneObject>> m_HalloweenEventMapObjects, m_ChristmasEventMapObjects;
    void ApplyHalloweenEventSoulDrop(HumanoidCharacterController& soldier);
    void ApplyChristmasEventPresentDrop(HumanoidCharacterController& soldier);

protected:
    explicit GameModeBase(Korvane::GameMode mode);
    /// For trials, which have no row of their own.
    explicit GameModeBase(const ModeFacts& facts) : m_Facts(facts) {}

    // A mode's own moments.
    virtual void OnAwake() {}                     // the scene is being made
    virtual Routine CoPrepare() { co_return; }    // everybody is there and armed, but sees nothing yet
    virtual void OnGameStart() {}                 // the match has begun
    virtual void OnUpdate() {}                    // each frame

    /// For all players. Only the master's call counts; a negative number takes back.
    void Reward(const Bounty& bounty, int times = 1);
    /// Once this life ends, whoever ended it. What he gets for himself comes by `InGameManager::OnKilledEnemy`.
    void Reward(BaseCharacterController& unit, const Bounty& bounty);
    /// For the master, once: the match is lost with the player's death, in a room when nobody stands any more. Begins by
    /// itself, unless players return.
    void LoseWithLastPlayer();
    /// Without friends, each death costs the player only the time until he comes back.
    void LetLonePlayerReturn();
    /// What a lone player is told when he dies.
    virtual MissionFailureType WhyDead() const { return MissionFailureType::PlayerDead; }
    void StageDeath();
    void StageVictory();

    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;

    int m_StartedPlayerCount = 1;             // in the room when the match was made
    float m_ResupplyCabinetReuseTime = 90;    // seconds

private:
    // game_mode_base.cpp
    Routine CoSetUp();
    Routine CoOpen();
    static void SpawnPlayer(Vec2 place);
    void CheckPlayersAlive();
    void DetectGhosting();
    void ApplyGhostingPenalty();
    void EndFight();
    Routine CoStopCounting();
    Routine CoGameClear();
    void TellFailure(MissionFailureType type);

    // rewards.cpp
    void SyncReward(GotScoreType message, int score, float cash, float exp, int kills, int times);
    template <class T>
    int SumEarned(T Bounty::* part) const;

    void CreateAmmoSupplyBoxInternal(int supplyCount, Vec2 spawnPos);    // supplies.cpp
    void InitGameEvents();                                               // seasonal_drops.cpp

    inline static Ref<GameModeBase> s_Instance;
    const ModeFacts& m_Facts;
    bool m_GameOver = false, m_Clear = false;
    std::optional<MissionFailureType> m_Failure;

    Vec2 m_LastPlayerPosition;
    float m_NoMovementTime = 0;    // seconds
    bool m_GhostWarned = false;

    std::vector<std::pair<Bounty, int>> m_Earned;    // by the kind, and how often
};
}
