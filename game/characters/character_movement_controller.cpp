#include "game/characters/character_movement_controller.h"

#include "engine/core/time.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "game/characters/health.h"

namespace Korvane {
namespace {
constexpr float ProbeLength = 0.25f;     // units
constexpr float SpeedOfFullMove = 10;    // units a second
constexpr float SlowestSpeed = 0.01f;    // units a second; below it he stands, and his body may sleep
constexpr float StandingSpeed = 0.5f;    // units a second; below it his feet hold him, or its wheels
}

void CharacterMovementController::OnCreate()
{
    m_Body = Get<Body>();
    m_Hull = Get<Collider>();
    m_Health = Get<Health>();
}

void CharacterMovementController::OnPhysicsStep()
{
    if (m_GroundCheck && !(m_Grounded && m_Body->IsAsleep()))
        m_Grounded = Physics::Ray(m_GroundCheck->Position(), {0, -1}, ProbeLength, m_WhatIsGround).has_value();
    SetFooting(!std::exchange(m_Walks, false) && std::abs(m_Body->Velocity().x) < StandingSpeed);
    if (!std::exchange(m_IsCommanded, false) && m_Grounded)
        Brake();
}

/// Who stands on a ramp doesn't slide down. Against a wall, or to start a heavy car, a hull must be smooth.
void CharacterMovementController::SetFooting(bool firm)
{
    if (m_Hull && std::exchange(m_HasFirmFooting, firm) != firm)
        m_Hull->SetFriction(firm ? 1 : 0);
}

/// Hulls have no friction, so that nobody hangs on a wall: whoever isn't told to walk would glide on for ever.
void CharacterMovementController::Brake()
{
    const Vec2 velocity = m_Body->Velocity();
    if (velocity.x == 0 || m_Body->IsKinematic() || (m_Health && m_Health->Dead()))
        return;
    if (std::abs(velocity.x) > SlowestSpeed)
        Approach(0);
    else
        m_Body->SetVelocity({0, velocity.y});
}

void CharacterMovementController::Move(float move, bool jump)
{
    m_IsCommanded = true;
    m_Walks = std::abs(move) * SpeedOfFullMove > SlowestSpeed;
    if (!m_Grounded && !m_AirControl)
        return;
    Approach(move * SpeedOfFullMove);
    if (m_Grounded && jump) {
        m_Grounded = false;
        m_Body->AddForce({0, m_JumpForce});
    }
}

void CharacterMovementController::Approach(float speed)
{
    const Vec2 velocity = m_Body->Velocity();
    m_Body->SetVelocity({SmoothDamp(velocity.x, speed, m_Velocity.x, m_MovementSmoothing, Time::Delta()), velocity.y});
}
}
