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
    if (!IsFleeing()) {
        Base::OnPhysicsStep();
        return;
    }
    const bool hasArrived = GetDistance(m_Destination->Position()) < ArrivalDistance;
    const bool wouldStepBack = IsReloading();    // `HoldPosition` steps back from the target during a reload
    if (hasArrived && !wouldStepBack) {
        StopSprinting();
        HoldPosition();
        return;
    }
    const bool isTargetInRange = IsTargetInRange();
    const bool isTargetAISoldier = Target().Object->Get<HumanoidGunnerController>() != nullptr;
    if (isTargetInRange && isTargetAISoldier) {
        HumanoidAnimationController().SetWalking(false);
        StopSprinting();
    } else {
        const bool isFiring = isTargetInRange;
        RunToDestination(isFiring);
    }
}

/// Runs a step towards the destination, more slowly while he fires or stumbles.
void HumanoidFugitiveCharacterController::RunToDestination(bool isFiring)
{
    auto& animation = HumanoidAnimationController();
    float speed = m_MoveSpeed;
    if (Stumbled())
        StopSprinting();
    else
        animation.SetSprinting(true);
    if (!Stumbled() && !isFiring)
        speed *= m_SprintSpeedRate;
    constexpr bool jump = false;
    CharacterController().Move(IsDestinationLeft() ? -speed : speed, jump);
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
