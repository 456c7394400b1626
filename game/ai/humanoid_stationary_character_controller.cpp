#include "game/ai/humanoid_stationary_character_controller.h"

namespace Korvane {
/// Lets the soldier crouch at his place, and fire at opponents in range.
void HumanoidStationaryCharacterController::OnFrame()
{
    const bool looksForTargets = m_TrackTarget;
    if (!IsReadyOnMaster() || !looksForTargets)
        return;
    HumanoidAnimationController().SetCrouching(true);
    constexpr auto highestTarget = FlightLevel::Aircraft;    // he fires at everything, on the ground and in the air
    m_Gunnery.UpdateTarget(highestTarget);
    const bool isTargetInRange = Target().Object && GetDistance(Target().Object->Position()) <= m_Gunnery.m_AttackDistance;
    if (isTargetInRange && !IsReloading())
        m_Gunnery.AimAndFire();
    else
        m_Gunnery.RestartFirstShotDelay();
}

void HumanoidStationaryCharacterController::OnLateFrame()
{
    if (Health().Dead())
        return;
    if (!IsMaster())
        ShowFacing();    // the side that the master has sent
    else if (m_TrackTarget && Target().Object)
        Face(m_Gunnery.IsTargetLeft());
}
}
