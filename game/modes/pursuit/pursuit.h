#pragma once

#include "game/kinds/modes.h"
#include "game/modes/framework/game_mode_base.h"

namespace Korvane {
class TargetDisplay;

/// A mission in which the players have to kill four robbers before one of them reaches the exit. Policemen wait on the way and help.
class Pursuit : public GameModeBase {
public:
    Pursuit() : GameModeBase(GameMode::Pursuit) {}

    // Set by the scene. The lists are sorted from left to right, the direction in which the robbers run.
    std::vector<Ref<SceneObject>> m_EnemySpawnPoints;    // one for each robber
    /// When a robber passes one of these triggers, policemen appear between this trigger and the next one.
    std::vector<Ref<SceneObject>> m_EnemyPassingTriggers;
    std::vector<Ref<SceneObject>> m_AllySpawnPoints;    // of the policemen
    Ref<SceneObject> m_EnemyExitTrigger;                // the mission fails when a robber passes it
    Ref<SceneObject> m_EnemyDestination;    // where the robbers run to; beyond the exit, because they stop shortly before their destination
    Ref<TargetDisplay> m_TargetDisplay;

private:
    void OnAwake() override;
    void OnGameStart() override;
    void OnUpdate() override;
    /// Keeps `m_TargetDisplay` on the robber who is nearest to the exit.
    Routine CoUpdateTargetDisplay();
    void SpawnRobber(size_t index);
    void HandleRobberDead();
    /// Spawns the policemen between the last trigger that a robber has passed and the next one.
    void SpawnPolice();
    /// Announces the next policemen on all machines. `trigger` is the index of the trigger that a robber has just passed.
    void AnnouncePolice(int trigger);

    size_t m_PassedTriggers = 0;    // only counted on the master
};
}
