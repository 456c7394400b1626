#pragma once

#include "game/kinds/modes.h"
#include "game/modes/framework/game_mode_base.h"

namespace Korvane {
class TargetDisplay;

/// A chase: four robbers, one exit, and police on their way.
class Pursuit : public GameModeBase {
public:
    Pursuit() : GameModeBase(GameMode::Pursuit) {}

    // Set by the scene, in the order in which the robbers pass them.
    std::vector<Ref<SceneObject>> m_EnemySpawnPoints;        // one robber each
    std::vector<Ref<SceneObject>> m_EnemyPassingTriggers;    // each brings the police behind it into position
    std::vector<Ref<SceneObject>> m_AllySpawnPoints;
    Ref<SceneObject> m_EnemyExitTrigger;    // one of them beyond it, and all is lost
    Ref<SceneObject> m_EnemyDestination;    // farther on: they stop a step before it
    Ref<TargetDisplay> m_TargetDisplay;

private:
    void OnAwake() override;
    void OnGameStart() override;
    void OnUpdate() override;
    /// How far ahead he is who may escape first.
    Routine CoShowForemost();
    void SpawnFugitive(size_t index);
    void HandleFugitiveDead();
    /// Those between the last line that the robbers have passed and the next.
    void SpawnPolice();
    void ShowETAText(int line);

    size_t m_PassedTriggers = 0;
};
}
