#include "game/characters/character_movement_controller.h"

#include "engine/core/time.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "game/characters/health.h"

namespace Korvane {
namespace {
constexpr float GroundRayLength = 0.25f;    // units
constexpr float SpeedOfFullMove = 10;       // units a second, for a `move` of 1
constexpr float MinSpeed = 0.01f;           // units a second; a slower body is stopped completely, so that the physics can let it sleep
constexpr float MaxGripSpeed = 0.5f;        // units a second; a slower body that isn't asked to move gets friction
}

void CharacterMovementController::OnCreate()
{
    m_Body = Get<Body>();
    m_Collider = Get<Collider>();
    m_Health = Get<Health>();
}

/// Checks whether the character is on the ground, and gives it friction while it stands still. Brakes it if `Move` wasn't called since the
/// last step.
void CharacterMovementController::OnPhysicsStep()
{
    constexpr Vec2 down{0, -1};
    const bool restsOnGround = m_Grounded && m_Body->IsAsleep();    // needs no new check
    if (m_GroundCheck && !restsOnGround)
        m_Grounded = Physics::Ray(m_GroundCheck->Position(), down, GroundRayLength, m_WhatIsGround).has_value();
    const bool wantsToMove = std::abs(m_RequestedSpeed.value_or(0)) > MinSpeed;
    const bool standsStill = !wantsToMove && std::abs(m_Body->Velocity().x) < MaxGripSpeed;
    SetGrip(standsStill);
    const bool wasMoveCalled = m_RequestedSpeed.has_value();    // then it has adapted the speed already, even to 0
    if (m_Grounded && !wasMoveCalled)
        Brake();
    m_RequestedSpeed.reset();
}

/// Switches the friction of the collider on or off. With friction, a standing character doesn't slide down a ramp. A moving character must
/// have none: it would get stuck on walls, and a heavy vehicle couldn't start.
void CharacterMovementController::SetGrip(bool hasGrip)
{
    if (!m_Collider || m_HasGrip == hasGrip)
        return;
    m_HasGrip = hasGrip;
    m_Collider->SetFriction(hasGrip ? 1 : 0);
}

/// Slows a living character down until it stands. Without this it would glide on, because the collider of a moving character has no
/// friction.
void CharacterMovementController::Brake()
{
    const Vec2 velocity = m_Body->Velocity();
    const bool isDead = m_Health && m_Health->Dead();
    if (velocity.x == 0 || m_Body->IsKinematic() || isDead)
        return;
    if (std::abs(velocity.x) > MinSpeed)
        ApproachSpeed(0);
    else
        m_Body->SetVelocity({0, velocity.y});
}

/// Brings the speed closer to the wanted one, so it has to be called for each physics step. `move`: 1 is 10 units a second to the right,
/// -1 the same to the left. `jump` only works on the ground.
void CharacterMovementController::Move(float move, bool jump)
{
    const float speed = move * SpeedOfFullMove;
    m_RequestedSpeed = speed;    // otherwise, the next physics step would brake the character
    if (!m_Grounded && !m_AirControl)
        return;
    ApproachSpeed(speed);
    if (m_Grounded && jump) {
        m_Grounded = false;
        m_Body->AddForce({0, m_JumpForce});    // acts for one physics step
    }
}

void CharacterMovementController::ApproachSpeed(float speed)
{
    const Vec2 velocity = m_Body->Velocity();
    float& acceleration = m_Velocity.x;    // `SmoothDamp` changes it, and needs it again at the next call
    const float nextSpeed = SmoothDamp(velocity.x, speed, acceleration, m_MovementSmoothing, Time::Delta());
    m_Body->SetVelocity({nextSpeed, velocity.y});
}
}
