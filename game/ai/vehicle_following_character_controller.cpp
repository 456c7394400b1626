#include "game/ai/vehicle_following_character_controller.h"

#include "engine/core/random.h"

namespace Korvane {
namespace {
constexpr float MinRandomOffset = -0.5f, MaxRandomOffset = 1.5f;    // units
}

void VehicleFollowingCharacterController::SetFollowingTarget(SceneObject* target) { m_FollowTarget = target; }

/// Returns the speed towards the vehicle's place beside the followed object: negative to the left, 0 if the vehicle is there.
float VehicleFollowingCharacterController::ChooseSpeed()
{
    if (!m_FollowTarget || m_FollowTarget->Get<Korvane::Health>()->Dead())
        return 0;
    const Vec2 place = m_FollowTarget->Position() + Vec2{m_PositionOffset + m_RandomPositionOffset, 0};
    const float arrivalDistance = m_FollowDistance;
    const bool hasArrived = GetDistance(place) <= arrivalDistance;
    const bool hadArrived = m_WasStopped;
    m_WasStopped = hasArrived;
    if (hasArrived)
        return 0;
    if (hadArrived)    // so that the vehicle doesn't always stop at the same distance from the followed object
        m_RandomPositionOffset = Random::Float(MinRandomOffset, MaxRandomOffset);
    const bool isPlaceLeft = place.x < Object().Position().x;
    return isPlaceLeft ? -m_MoveSpeed : m_MoveSpeed;
}
}
