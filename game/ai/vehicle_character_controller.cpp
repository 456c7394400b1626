#include "game/ai/vehicle_character_controller.h"

namespace Korvane {
namespace {
constexpr float SpeedChangeShare = 0.3f;    // share of the difference to the wanted speed that the vehicle gains in each physics step
constexpr float BrakingDistance = 1;        // units; the attack distance is at least this much longer than `m_MinimumEngagingDistance`
}

/// Returns the attack distance, but always more than the distance at which the vehicle drives back. Otherwise a vehicle with a short range
/// would drive back before it could fire.
float VehicleCharacterController::ActualAttackDistance() const
{
    return std::max(DrivingVehicle::ActualAttackDistance(), m_MinimumEngagingDistance + BrakingDistance);
}

float VehicleCharacterController::ChooseSpeed() { return Lerp(m_Movement, GetWantedSpeed(), SpeedChangeShare); }

/// Returns the speed at which the vehicle should drive: negative to the left, 0 if it should stop.
float VehicleCharacterController::GetWantedSpeed() const
{
    const auto& target = m_Gunnery.Target();
    if (!target.Object)
        return 0;
    const float distance = GetDistance(target.Object->Position());
    const float directionToTarget = target.IsLeftOf(*this) ? -1.0f : 1.0f;
    if (distance > ActualAttackDistance())
        return m_MoveSpeed * directionToTarget;
    const bool isTooClose = distance <= m_MinimumEngagingDistance;
    if (isTooClose && m_KeepDistanceFromTargetInEngaging)
        return -m_EngagingBackwardSpeed * directionToTarget;
    return 0;    // stands still while the target is in range
}

bool VehicleCharacterController::ShouldRotateWheels() const
{
    const auto& target = m_Gunnery.Target().Object;
    // The wheels need a moment to stop. So they start to slow down at `m_AttackDistance`, a little before the vehicle stands still.
    return target && GetDistance(target->Position()) > m_Gunnery.m_AttackDistance;
}
}
