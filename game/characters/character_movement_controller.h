#pragma once

#include "engine/core/math.h"
#include "engine/scene/component.h"

#include <optional>

class Body;
class Collider;
namespace Korvane {
class Health;

/// Moves a character's body along the ground. The speed smoothly approaches the one that `Move` asks for. Without a call of `Move`,
/// a living character on the ground comes to a stop.
class CharacterMovementController : public Component {
public:
    float m_JumpForce = 400;              // upwards
    float m_MovementSmoothing = 0.05f;    // seconds to reach a new speed, roughly
    bool m_AirControl = false;            // whether `Move` also works in the air
    uint32_t m_WhatIsGround = 0;          // layer mask
    Ref<SceneObject> m_GroundCheck;       // the ray that looks for the ground starts here

    /// Brings the speed closer to the wanted one, so it has to be called for each physics step. `move`: 1 is 10 units a second to the
    /// right, -1 the same to the left. `jump` only works on the ground.
    void Move(float move, bool jump = false);

private:
    void OnCreate() override;
    void OnPhysicsStep() override;
    void Brake();
    void SetGrip(bool hasGrip);
    void ApproachSpeed(float speed);

    Ref<Body> m_Body;
    Ref<Collider> m_Collider;
    Ref<Health> m_Health;
    Vec2 m_Velocity;    // not the velocity, but the acceleration, which `SmoothDamp` keeps between two calls
    bool m_Grounded = false;
    std::optional<float> m_RequestedSpeed;    // units a second; no value if `Move` wasn't called since the last physics step
    bool m_HasGrip = false;                   // whether the collider has friction
};
}
