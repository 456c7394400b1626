#include "game/characters/character_movement_controller.h"

#include "engine/core/time.h"
#include "engine/physics/body.h"
#include "engine/physics/physics.h"

namespace {
constexpr float ProbeLength = 0.25f;       // units
constexpr float SpeedOfFullMove = 10;      // units a second
}

void CharacterMovementController::OnCreate() { m_Body = Get<Body>(); }

void CharacterMovementController::OnPhysicsStep()
{
    if (m_CheckGround && m_GroundCheck && !(m_Grounded && m_Body->IsAsleep()))
        m_Grounded = Physics::Ray(m_GroundCheck->Position().xy(), {0, -1}, ProbeLength, m_WhatIsGround).has_value();
}

void CharacterMovementController::Move(float move, bool jump)
{
    if (!m_Grounded && !m_AirControl)
        return;
    const Vec2 velocity = m_Body->Velocity();
    m_Body->SetVelocity({SmoothDamp(velocity.x, move * SpeedOfFullMove, m_Velocity.x, m_MovementSmoothing, Time::Delta()), velocity.y});
    if (m_Grounded && jump) {
        m_Grounded = false;
        m_Body->AddForce({0, m_JumpForce});
    }
}
