#pragma once

#include "game/kinds/modes.h"
#include "game/modes/arena/arena_mode.h"

namespace Korvane {
class TargetDisplay;

/// The players have to kill the terminator, a soldier with very much health. Other enemies keep coming until the terminator dies; then
/// they die, too.
class Termination : public ArenaMode {
public:
    // Set by the scene.
    Ref<SceneObject> m_TerminatorSpawnPoint;
    Ref<TargetDisplay> m_TargetDisplay;

    Termination() : ArenaMode(GameMode::Termination, {.SpecialUnitsCountAsOrdinary = true}) {}

    /// Returns the terminator's health, which is proportional to the number of players in the room.
    static float GetTerminatorHP();
    std::optional<Vec2> GetObjective(Vec2 from) const override;

private:
    void OnAwake() override;
    void OnGameStart() override;
    Routine CoRunMatch() override;
    void SpawnTerminator(const ArenaPhase& phase);
    void SyncTarget(int targetViewID);
    void DropAmmo(const ArenaPhase& phase);
    void HandleUnitDead(bool isSpecial) override;
    void HandleTerminatorDead();
    static void KillAllEnemies();

    Ref<HumanoidCharacterController> m_Target;
    bool m_TargetDead = false;
    int m_EnemiesAliveOrComing = 0;    // without the terminator; "coming": about to come out of a door
};
}
