#include "game/ai/humanoid_stationary_character_controller.h"

namespace Korvane {
/// Lets the soldier crouch at his place, and fire at opponents in range.
void HumanoidStationaryCharacterController::OnFrame()
{
    if (!IsActing() || !m_TrackTarget)
        return;
    HumanoidAnimationController().SetCrouching(true);
    m_Gunnery.UpdateTarget(FlightLevel::Aircraft);    // he also fires at aircraft
    const bool isTargetInRange = Target().Object && GetDistance(Target().Object->Position()) <= m_Gunnery.m_AttackDistance;
    if (isTargetInRange && !IsReloading())
        m_Gunnery.AimAndFire();
    else
        m_Gunnery.ResetPredelay();    // the delay before the first shot starts again
}

void HumanoidStationaryCharacterController::OnLateFrame()
{
    if (Health().Dead())
        return;
    if (!IsMaster())
        UpdateFacing();    // to the side that the master has sent
    else if (m_TrackTarget && Target().Object)
        Face(m_Gunnery.IsTargetLeft());
}
}
