#include "game/battle/ejected_case.h"

#include "engine/physics/physics.h"

namespace Korvane {
namespace {
// At each bounce, the speed is multiplied by these factors.
constexpr float VerticalBounce = 0.35f;
constexpr float HorizontalBounce = 0.6f;    // the spin gets slower by this factor, too, and changes its direction

constexpr float MaxFall = 20;         // units; if there is no ground within this distance below, the case lands at this depth
constexpr float MinSpeed = 0.8f;      // units a second; a case that bounces more slowly comes to rest
constexpr float Clearance = 0.02f;    // units between the case and the ground
}

/// Starts the flight. `spin` is in degrees a second.
void EjectedCase::Throw(Vec2 velocity, float spin)
{
    m_Velocity = velocity;
    m_Spin = spin;
    const Vec2 start = Object().Position();
    // The last hit is the lowest one. Other objects on the layer "Ground", such as walls, may lie above the ground itself.
    const auto hits = Physics::RayAll(start, {0, -1}, MaxFall, Layers::Mask("Ground"));
    const float ground = hits.empty() ? start.y - MaxFall : hits.back().Point.y;
    m_GroundHeight = ground + Clearance;
    SetEnabled(true);    // starts `OnFrame`
}

/// Lets the case fall and bounce until it comes to rest.
void EjectedCase::OnFrame()
{
    const Turn rotation = Object().Rotation();    // read first: after `SetPosition`, the engine would have to compute it again
    m_Velocity += Physics::Gravity() * Time::Delta();
    Vec2 position = Object().Position() + m_Velocity * Time::Delta();
    const bool isBouncing = position.y <= m_GroundHeight;
    if (isBouncing) {
        position.y = m_GroundHeight;
        m_Velocity = {m_Velocity.x * HorizontalBounce, -m_Velocity.y * VerticalBounce};
        m_Spin *= -HorizontalBounce;
    }
    Object().SetPosition(position);
    const bool comesToRest = isBouncing && m_Velocity.y < MinSpeed;
    if (comesToRest) {
        Object().SetRotation({});    // lies flat on the ground
        SetEnabled(false);           // ends `OnFrame`
    } else {
        Object().SetRotation(rotation * Turn{m_Spin * Time::Delta()});
    }
}
}
