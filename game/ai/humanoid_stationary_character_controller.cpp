#include "game/ai/humanoid_stationary_character_controller.h"

namespace Korvane {
void HumanoidStationaryCharacterController::OnFrame()
{
    if (!IsActing() || !m_TrackTarget)
        return;
    HumanoidAnimationController().SetCrouching(true);
    m_Gunnery.ChooseTarget(Flight::Aircraft);
    if (Target().Place && !IsReloading() && GetDistance(Target().Place->Position()) <= m_Gunnery.m_AttackDistance)
        m_Gunnery.AimAndFire();
    else
        m_Gunnery.LowerWeapon();
}

void HumanoidStationaryCharacterController::OnLateFrame()
{
    if (Health().Dead())
        return;
    if (!IsMaster())
        FollowFacing();
    else if (m_TrackTarget && Target().Place)
        Face(m_Gunnery.IsTargetLeft());
}
}
