#include "game/ai/humanoid_stationary_character_controller.h"

void HumanoidStationaryCharacterController::OnFrame()
{
    if (!IsActing() || !m_TrackTarget)
        return;
    HumanoidAnimationController().SetCrouching(true);
    m_Target = Korvane::AI::Target::Closest(*this);
    if (m_Target.Place && !IsReloading() && GetDistance(m_Target.Place->Position()) <= m_AttackDistance)
        AimAndFire();
    else
        LowerWeapon();
}

void HumanoidStationaryCharacterController::OnLateFrame()
{
    if (Health().Dead())
        return;
    if (!IsMaster())
        FollowFacing();
    else if (m_TrackTarget && m_Target.Place)
        Face(m_Target.IsLeftOf(*this));
}
