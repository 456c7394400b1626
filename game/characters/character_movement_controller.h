#pragma once

#include "engine/core/math.h"
#include "engine/scene/component.h"

class Body;

/// Walks a body: a probe for the ground, and a speed that follows the command smoothly.
class CharacterMovementController : public Component {
public:
    float m_JumpForce = 400;
    float m_MovementSmoothing = 0.05f;    // seconds
    bool m_AirControl = false;            // moves in the air too
    bool m_CheckGround = true;
    uint32_t m_WhatIsGround = 0;          // layers
    Ref<SceneObject> m_GroundCheck;       // where the probe starts

    bool Grounded() const { return m_Grounded; }
    /// One command, each physics step: 1 is 10 units a second to the right.
    void Move(float move, bool jump);

private:
    void OnCreate() override;
    void OnPhysicsStep() override;

    Ref<Body> m_Body;
    Vec2 m_Velocity;    // of the smoothing
    bool m_Grounded = false;
};
