#include "game/ai/vehicle_following_character_controller.h"

#include "engine/core/random.h"

namespace Korvane {
void VehicleFollowingCharacterController::SetFollowingTarget(SceneObject* target) { m_FollowTarget = target; }

float VehicleFollowingCharacterController::ChooseMovement()
{
    if (!m_FollowTarget || m_FollowTarget->Get<Korvane::Health>()->Dead())
        return 0;
    const Vec2 place = m_FollowTarget->Position() + Vec2{m_PositionOffset + m_RandomPositionOffset, 0};
    const bool isThere = GetDistance(place) <= m_FollowDistance;
    if (std::exchange(m_WasStopped, isThere) && !isThere)
        m_RandomPositionOffset = Random::Float(-0.5f, 1.5f);
    if (isThere)
        return 0;
    return place.x < Object().Position().x ? -m_MoveSpeed : m_MoveSpeed;
}
}
