#pragma once

#include "game/ai/humanoid_character_controller.h"

namespace Korvane {
/// A robber on the run: he stops to fight soldiers, but runs past players while he shoots at them.
class HumanoidFugitiveCharacterController : public HumanoidCharacterController {
public:
    using Base = HumanoidCharacterController;

    Ref<SceneObject> m_Destination;     // without one he stays where he is
    float m_StunResistanceRatio = 1;    // what is left of every stun

    void Stun(float seconds) override { Base::Stun(seconds * m_StunResistanceRatio); }

private:
    void OnFrame() override;
    void OnPhysicsStep() override;
    void OnLateFrame() override;
    /// Nothing else is on his mind.
    bool IsFleeing() const;
    bool IsDestinationLeft() const { return Object().Position().x > m_Destination->Position().x; }
};
}
