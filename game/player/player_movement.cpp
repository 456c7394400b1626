// The movement of the player's character: walking, sprinting, leaping, teleporting, and the side that it faces.

#include "engine/core/time.h"
#include "game/battle/in_game_environment_manager.h"
#include "game/battle/in_game_input_manager.h"
#include "game/player/agility.h"
#include "game/player/emotes.h"
#include "game/player/player_controller.h"
#include "game/player/player_supplies.h"

namespace Korvane {
namespace {
constexpr float SprintSpeedFactor = 1.5f, TacticalSprintSpeedFactor = 2, CrouchSpeedFactor = 0.75f;
constexpr float TacticalSprintDrain = 40;    // stamina a second
constexpr float MinSprintStamina = 1;        // with less, a tactical sprint ends
}

bool PlayerController::Leaping() const { return m_Agility->Leaping(); }

/// Starts a leap if the player requests one: to the left, to the right, or to the side that the character faces.
void PlayerController::HandleLeapInput()
{
    const auto& input = InGameInputManager::Instance();
    const bool leapsLeft = input.IsOn(BattleInput::LeapLeft), leapsRight = input.IsOn(BattleInput::LeapRight);
    const bool leapsForward = input.IsOn(BattleInput::LeapFacingDirection);
    const bool isRequested = leapsLeft || leapsRight || leapsForward;
    if (!isRequested || Leaping())
        return;
    m_Emotes->Finish();
    if (leapsLeft || leapsRight)
        m_Flipped = leapsLeft;    // the character turns even if its stamina is too low for the leap
    const bool toLeft = m_Flipped;
    m_Agility->TryEvasiveJump(toLeft, m_MoveSpeed * SprintSpeedFactor);
}

/// Calculates the movement from the input of this frame: a walk, a sprint or a tactical sprint.
void PlayerController::Walk()
{
    const auto& input = InGameInputManager::Instance();
    m_Sprinting = input.IsOn(BattleInput::Sprint);
    const bool isTacticalSprint = input.IsOn(BattleInput::TacticalSprint) && !IsReloading() && !m_Supplies->IsThrowingGrenade();
    UseTacticalSprintStamina(isTacticalSprint);
    if (isTacticalSprint) {
        Run(m_MoveSpeed * TacticalSprintSpeedFactor);
    } else if (m_Sprinting) {
        Run(m_MoveSpeed * SprintSpeedFactor);
    } else {
        m_Movement = input.HorizontalMovement() * m_MoveSpeed * (m_Crouching ? CrouchSpeedFactor : 1);
        if (m_Movement != 0)
            m_Flipped = m_Movement < 0;
    }
    auto& animation = HumanoidAnimationController();
    animation.SetTacticalSprinting(isTacticalSprint);
    animation.SetSprinting(m_Sprinting);
    animation.SetWalking(m_Movement != 0);
}

/// Takes the stamina for one frame of a tactical sprint, or ends the sprint if too little is left.
void PlayerController::UseTacticalSprintStamina(bool isTacticalSprint)
{
    const bool hasStamina = m_Agility->Stamina() > MinSprintStamina;
    m_TacticalSprinting = isTacticalSprint && hasStamina;
    if (!hasStamina)
        InGameInputManager::Instance().ResetTacticalSprint();
    if (m_TacticalSprinting) {
        // A negative share. Unlike the bonuses from `m_Kit.Bonus`, this one counts even in modes that ignore the perk.
        const float drainChange = PerkChange(m_Kit.Perk, PerkStat::TacticalSprintDrain);
        m_Agility->DrainStamina(TacticalSprintDrain * (1 + drainChange) * Time::Delta());
    }
}

/// Moves the character at this speed in the direction of the input, or forward if the input has no direction.
void PlayerController::Run(float speed)
{
    auto& input = InGameInputManager::Instance();
    if (input.HorizontalMovement() != 0)
        m_Flipped = input.HorizontalMovement() < 0;
    m_Movement = m_Flipped ? -speed : speed;
    input.ResetCrouch();
}

/// Turns the figure to the side that the character faces. On the player's own machine, also sends the side to the other machines, and
/// plays the walk animation in reverse if the character walks backwards.
void PlayerController::UpdateFacing()
{
    if (m_Flipped)
        Flip();
    else
        Unflip();
    if (!IsMine())
        return;
    if (m_PreviousFlipped != m_Flipped) {
        m_PreviousFlipped = m_Flipped;
        Send("SetFlipped", To::Others, m_Flipped);
    }
    const bool movesLeft = m_Movement < 0;
    const bool facesLeft = m_Flipped;
    const bool movesForward = movesLeft == facesLeft;
    const float direction = movesForward ? 1.0f : -1.0f;
    const bool hasSlowAnimation = InGameEnvironmentManager::IsMoon();
    HumanoidAnimationController().SetMoveSpeed(hasSlowAnimation ? direction / 2 : direction);
}

void PlayerController::Teleport(Vec2 position)
{
    Object().SetPosition(position);
    SyncTransform()->Teleport(position);
    m_OnTeleport.Raise(position);
}
}
