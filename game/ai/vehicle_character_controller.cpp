#include "game/ai/vehicle_character_controller.h"

namespace Korvane {
namespace {
constexpr float Acceleration = 0.3f;    // share of the missing speed, gained in each physics step
constexpr float BrakingWay = 1;         // units
}

/// Where it would back off again it never gets to fire, however short its reach is.
float VehicleCharacterController::ActualAttackDistance() const
{
    return std::max(DrivingVehicle::ActualAttackDistance(), m_MinimumEngagingDistance + BrakingWay);
}

float VehicleCharacterController::ChooseMovement() { return Lerp(m_Movement, GetWantedMovement(), Acceleration); }

float VehicleCharacterController::GetWantedMovement() const
{
    const auto& target = m_Gunnery.Target();
    if (!target.Place)
        return 0;
    const float distance = GetDistance(target.Place->Position());
    const float ahead = target.IsLeftOf(*this) ? -1.0f : 1.0f;
    if (distance > ActualAttackDistance())
        return m_MoveSpeed * ahead;
    return m_KeepDistanceFromTargetInEngaging && distance <= m_MinimumEngagingDistance ? -m_EngagingBackwardSpeed * ahead : 0;
}

bool VehicleCharacterController::RotatesWheels() const
{
    const auto& place = m_Gunnery.Target().Place;
    return place && GetDistance(place->Position()) > m_Gunnery.m_AttackDistance;
}
}
