#include "game/battle/ejected_case.h"

#include "engine/physics/physics.h"

namespace Korvane {
namespace {
constexpr float Bounce = 0.35f, Friction = 0.6f;    // what is left of its speed upwards and along
constexpr float LongestFall = 20;                   // units
constexpr float RestSpeed = 0.8f;                   // units a second
constexpr float Clearance = 0.02f;                  // above the ground
}

void EjectedCase::Throw(Vec2 velocity, float spin)
{
    m_Velocity = velocity;
    m_Spin = spin;
    const Vec2 from = Object().Position();
    // Cover stops shots like the ground, but lies above it.
    const auto hits = Physics::RayAll(from, {0, -1}, LongestFall, Layers::Mask("Ground"));
    m_Ground = (hits.empty() ? from.y - LongestFall : hits.back().Point.y) + Clearance;
    SetEnabled(true);
}

void EjectedCase::OnFrame()
{
    m_Velocity += Physics::Gravity() * Time::Delta();
    Vec2 place = Object().Position() + m_Velocity * Time::Delta();
    const Turn turn = Object().Rotation();    // asked before it moves, so that its pose is worked out once
    if (place.y <= m_Ground) {
        place.y = m_Ground;
        m_Velocity = {m_Velocity.x * Friction, -m_Velocity.y * Bounce};
        m_Spin *= -Friction;
        if (m_Velocity.y < RestSpeed) {
            Object().SetRotation({});
            SetEnabled(false);    // it lies
        }
    }
    Object().SetPosition(place);
    if (IsEnabled())
        Object().SetRotation(turn * Turn{m_Spin * Time::Delta()});
}
}
