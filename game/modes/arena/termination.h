#pragma once

#include "game/kinds/modes.h"
#include "game/modes/arena/arena_mode.h"

namespace Korvane {
class TargetDisplay;

/// One soldier who is hard to kill, and others who keep coming as long as he stands. With him they all fall.
class Termination : public ArenaMode {
public:
    // Set by the scene.
    Ref<SceneObject> m_TerminatorSpawnPoint;
    Ref<TargetDisplay> m_TargetDisplay;

    Termination() : ArenaMode(GameMode::Termination, {.SpecialUnitsAreSoldiers = true}) {}

    /// For each player in the room.
    static float GetTerminatorHP();
    std::optional<Vec2> GetObjective(Vec2 from) const override;

private:
    void OnAwake() override;
    void OnGameStart() override;
    Routine CoFight() override;
    void SpawnTerminator(const ArenaPhase& phase);
    void SyncTarget(int targetViewID);
    void DropAmmo(const ArenaPhase& phase);
    void HandleNewcomerDead(bool isSpecial) override;
    void HandleTerminatorDead();
    static void KillAllEnemies();

    Ref<HumanoidCharacterController> m_Target;
    bool m_TargetDead = false;
    int m_InField = 0;    // on their way, or alive
};
}
