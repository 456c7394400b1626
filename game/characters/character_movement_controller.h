#pragma once

#include "engine/core/math.h"
#include "engine/scene/component.h"

class Body;
class Collider;
namespace Korvane {
class Health;

/// Walks a body: a probe for the ground, and a speed that follows the command smoothly. Without a command he who lives
/// and stands on the ground comes to rest.
class CharacterMovementController : public Component {
public:
    float m_JumpForce = 400;
    float m_MovementSmoothing = 0.05f;    // seconds
    bool m_AirControl = false;            // moves in the air too
    uint32_t m_WhatIsGround = 0;          // layers
    Ref<SceneObject> m_GroundCheck;       // where the probe starts

    /// The command for this physics step: 1 is 10 units a second to the right.
    void Move(float move, bool jump);

private:
    void OnCreate() override;
    void OnPhysicsStep() override;
    void Brake();
    void SetFooting(bool firm);
    void Approach(float speed);

    Ref<Body> m_Body;
    Ref<Collider> m_Hull;
    Ref<Health> m_Health;
    Vec2 m_Velocity;    // of the smoothing
    bool m_Grounded = false;
    bool m_IsCommanded = false, m_Walks = false;    // since the last physics step
    bool m_HasFirmFooting = false;
};
}
