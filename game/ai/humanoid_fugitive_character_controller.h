#pragma once

#include "game/ai/humanoid_character_controller.h"

namespace Korvane {
/// A fugitive: a robber of the mode `Pursuit` who runs to his destination. He stops to fight AI soldiers in range, but runs on while he
/// fires at players.
class HumanoidFugitiveCharacterController : public HumanoidCharacterController {
public:
    using Base = HumanoidCharacterController;

    Ref<SceneObject> m_Destination;     // null: the fugitive neither runs nor fights
    float m_StunResistanceRatio = 1;    // factor of the duration of each stun: 0.1 is a tenth

    void Stun(float seconds) override { Base::Stun(seconds * m_StunResistanceRatio); }

private:
    void OnFrame() override;
    void OnPhysicsStep() override;
    void OnLateFrame() override;
    void RunToDestination(bool isFiring);
    /// Whether the fugitive can run to the destination now.
    bool IsFleeing() const;
    bool IsDestinationLeft() const { return Object().Position().x > m_Destination->Position().x; }
};
}
