#pragma once

#include "game/modes/stealth/stealth_mission.h"

class Animator;

namespace Korvane {
/// A mission that ends aboard a helicopter.
class ExtractionMission : public StealthMission {
public:
    // Set by the scene.
    Ref<SceneObject> m_ExtractionPointIndicator;    // marks where it will land
    Ref<Animator> m_ExtractionHeloAnimator;
    Ref<SceneObject> m_ExtractionHeloView;    // what the camera follows at the end

    /// Whoever has fallen before it takes off is aboard already.
    bool MayRespawn() const override { return !m_HasTakenOff && GameModeBase::MayRespawn(); }

protected:
    using StealthMission::StealthMission;
    void OnAwake() override;
    void OnGameStart() override;

    /// It comes in, and the way out is open.
    Routine CoLand();
    /// What there is to see from aboard, before the mission is won.
    virtual Routine CoLookBack() { co_return; }

private:
    void OnEscape() override { Send("PlayEndCutscene", To::All); }
    void PlayEndCutscene();
    Routine CoPlayEndCutscene();

    bool m_HasTakenOff = false;
};
}
