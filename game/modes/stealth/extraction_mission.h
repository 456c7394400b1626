#pragma once

#include "game/modes/stealth/stealth_mission.h"

class Animator;

namespace Korvane {
/// Base class of stealth missions at whose end a helicopter picks up the players.
class ExtractionMission : public StealthMission {
public:
    // Set by the scene.
    Ref<SceneObject> m_ExtractionPointIndicator;    // marks where the helicopter will land
    Ref<Animator> m_ExtractionHeloAnimator;
    Ref<SceneObject> m_ExtractionHeloView;    // what the camera follows at the end

protected:
    using StealthMission::StealthMission;
    /// The take-off decides the match. Dead players don't respawn after it, because they are taken along, too.
    bool IsMatchDecided() const override { return m_HasTakenOff || IsGameOver(); }
    void OnAwake() override;
    void OnGameStart() override;

    /// Lets the helicopter land, and then lets the players get in.
    Routine CoLand();
    /// Runs at the end of the flight, before the match ends. Shows what the players see from the helicopter.
    virtual Routine CoPlayFinalScene() { co_return; }

private:
    void OnEscape() override { Send("PlayEndCutscene", To::All); }
    void PlayEndCutscene();
    Routine CoPlayEndCutscene();

    bool m_HasTakenOff = false;
};
}
