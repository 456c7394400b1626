#include "game/ai/humanoid_fugitive_character_controller.h"

namespace Korvane {
namespace {
constexpr float ArrivalDistance = 1;    // units
}

bool HumanoidFugitiveCharacterController::IsFleeing() const
{
    return IsActing() && m_Active && Health().Alive() && m_TrackTarget && Target().Place && m_Destination && !Stunned() && !IsLeaping();
}

void HumanoidFugitiveCharacterController::OnFrame()
{
    if (m_Destination)
        Base::OnFrame();
}

void HumanoidFugitiveCharacterController::OnPhysicsStep()
{
    if (!IsFleeing())
        return Base::OnPhysicsStep();
    if (GetDistance(m_Destination->Position()) < ArrivalDistance && !IsReloading()) {
        StopSprinting();
        return HoldPosition();
    }
    auto& animation = HumanoidAnimationController();
    const bool isInRange = IsTargetInRange();
    if (isInRange && Target().Place->Get<HumanoidGunnerController>()) {
        animation.SetWalking(false);
        return StopSprinting();
    }
    float speed = IsDestinationLeft() ? -m_MoveSpeed : m_MoveSpeed;
    if (Stumbled()) {
        StopSprinting();
    } else {
        animation.SetSprinting(true);
        speed *= isInRange ? 1 : m_SprintSpeedRate;
    }
    CharacterController().Move(speed, false);
    animation.SetMoveSpeed(1);
    animation.SetWalking(true);
}

/// To where he runs, unless he shoots.
void HumanoidFugitiveCharacterController::OnLateFrame()
{
    if (IsFleeing() && (IsReloading() || !IsTargetInRange()))
        Face(IsDestinationLeft());
    else
        Base::OnLateFrame();
}
}
