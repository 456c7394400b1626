#include "game/ai/humanoid_fugitive_character_controller.h"

namespace Korvane {
namespace {
constexpr float ArrivalDistance = 1;    // units
}

bool HumanoidFugitiveCharacterController::IsFleeing() const
{
    const bool canAct = IsActing() && m_Active && Health().Alive() && !Stunned() && !IsLeaping();
    const bool hasTarget = m_TrackTarget && Target().Object;
    return canAct && hasTarget && m_Destination;
}

void HumanoidFugitiveCharacterController::OnFrame()
{
    if (m_Destination)
        Base::OnFrame();
}

/// Lets the fugitive run to the destination. He stops to fight AI soldiers in range, but runs on while he fires at players.
void HumanoidFugitiveCharacterController::OnPhysicsStep()
{
    if (!IsFleeing()) {    // for example during a leap, or without a destination
        Base::OnPhysicsStep();
        return;
    }
    const bool hasArrived = GetDistance(m_Destination->Position()) < ArrivalDistance;
    if (hasArrived && !IsReloading()) {    // during a reload, `HoldPosition` would move him away from the destination
        StopSprinting();
        HoldPosition();
        return;
    }
    auto& animation = HumanoidAnimationController();
    const bool isTargetInRange = IsTargetInRange();
    const bool isTargetAISoldier = Target().Object->Get<HumanoidGunnerController>() != nullptr;
    if (isTargetInRange && isTargetAISoldier) {
        animation.SetWalking(false);
        StopSprinting();
        return;
    }
    constexpr bool jump = false;
    float speed = IsDestinationLeft() ? -m_MoveSpeed : m_MoveSpeed;
    if (Stumbled()) {
        StopSprinting();
    } else {
        animation.SetSprinting(true);
        speed *= isTargetInRange ? 1 : m_SprintSpeedRate;    // slower while he fires
    }
    CharacterController().Move(speed, jump);
    animation.SetMoveSpeed(1);
    animation.SetWalking(true);
}

/// Turns the fugitive to the destination. While he fires, he faces the target.
void HumanoidFugitiveCharacterController::OnLateFrame()
{
    const bool runsWithoutFiring = IsFleeing() && (IsReloading() || !IsTargetInRange());
    if (runsWithoutFiring)
        Face(IsDestinationLeft());
    else
        Base::OnLateFrame();
}
}
