#include "game/ai/vehicle_following_character_controller.h"

#include "engine/core/random.h"

namespace Korvane {
namespace {
constexpr float MinRandomOffset = -0.5f, MaxRandomOffset = 1.5f;    // units
}

void VehicleFollowingCharacterController::SetFollowingTarget(SceneObject* target) { m_FollowTarget = target; }

/// Returns the speed at which the vehicle drives to its position beside the followed object: negative to the left, 0 if it has arrived.
float VehicleFollowingCharacterController::UpdateMovement()
{
    if (!m_FollowTarget || m_FollowTarget->Get<Korvane::Health>()->Dead())
        return 0;
    const Vec2 wantedPosition = m_FollowTarget->Position() + Vec2{m_PositionOffset + m_RandomPositionOffset, 0};
    const bool hasArrived = GetDistance(wantedPosition) <= m_FollowDistance;
    const bool startsToDrive = m_WasStopped && !hasArrived;
    m_WasStopped = hasArrived;
    if (startsToDrive)    // chooses another place beside the followed object, which counts from the next call on
        m_RandomPositionOffset = Random::Float(MinRandomOffset, MaxRandomOffset);
    if (hasArrived)
        return 0;
    const bool isLeft = wantedPosition.x < Object().Position().x;
    return isLeft ? -m_MoveSpeed : m_MoveSpeed;
}
}
