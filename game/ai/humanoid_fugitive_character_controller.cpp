#include "game/ai/humanoid_fugitive_character_controller.h"

namespace Korvane {
namespace {
constexpr float ArrivalDistance = 1;    // units
}

bool HumanoidFugitiveCharacterController::IsFleeing() const
{
    const bool canAct = IsReadyOnMaster() && m_Active && Health().Alive() && !Stunned() && !IsLeaping();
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
    // During a reload, he would step back from the target and leave the destination. So he keeps running towards it instead.
    if (hasArrived && !IsReloading()) {
        StopSprinting();
        StandOrStepBack();
        return;
    }
    const bool isTargetInRange = IsTargetInRange();
    // `Target().Object` isn't null here, because `IsFleeing` is only true with a target.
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
    if (Stumbled())
        StopSprinting();
    else
        HumanoidAnimationController().SetSprinting(true);    // shows a sprint even while he fires and is slower
    const bool isSlow = Stumbled() || isFiring;
    const float speed = isSlow ? m_MoveSpeed : m_MoveSpeed * m_SprintSpeedRate;
    CharacterController().Move(IsDestinationLeft() ? -speed : speed);
    ShowSteps();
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
