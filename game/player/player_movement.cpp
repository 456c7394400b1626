// How the player's soldier walks, runs and leaps, and what it costs him.

#include "engine/core/time.h"
#include "game/battle/in_game_environment_manager.h"
#include "game/battle/in_game_input_manager.h"
#include "game/player/agility.h"
#include "game/player/emotes.h"
#include "game/player/player_controller.h"
#include "game/player/player_supplies.h"

namespace Korvane {
namespace {
constexpr float SprintRate = 1.5f, TacticalSprintRate = 2, CrouchRate = 0.75f;
constexpr float TacticalSprintDrain = 40;    // stamina a second
constexpr float EmptyStamina = 1;
}

bool PlayerController::Leaping() const { return m_Agility->Leaping(); }

void PlayerController::HandleLeapInput()
{
    const auto& input = InGameInputManager::Instance();
    const bool left = input.Is(BattleInput::LeapLeft), right = input.Is(BattleInput::LeapRight);
    if (Leaping() || (!left && !right && !input.Is(BattleInput::LeapFacingDirection)))
        return;
    m_Emotes->Finish();
    if (left || right)
        m_Flipped = left;    // he turns even if he is too tired to leap
    m_Agility->TryEvasiveJump(m_Flipped, m_MoveSpeed * SprintRate);
}

void PlayerController::Walk()
{
    auto& input = InGameInputManager::Instance();
    m_Sprinting = input.Is(BattleInput::Sprint);
    const bool wantsTactical = input.Is(BattleInput::TacticalSprint) && !IsReloading() && !m_Supplies->IsThrowingGrenade();
    m_TacticalSprinting = wantsTactical && m_Agility->Stamina() > EmptyStamina;
    if (m_Agility->Stamina() <= EmptyStamina)
        input.ResetTacticalSprint();
    if (m_TacticalSprinting) {
        const float saved = PerkChange(m_Kit.Perk, PerkStat::SprintDrain);    // also where his perk doesn't count
        m_Agility->DrainStamina(TacticalSprintDrain * (1 + saved) * Time::Delta());
    }
    if (wantsTactical) {
        Run(m_MoveSpeed * TacticalSprintRate);
    } else if (m_Sprinting) {
        Run(m_MoveSpeed * SprintRate);
    } else {
        m_Movement = input.HorizontalMovement() * m_MoveSpeed * (m_Crouching ? CrouchRate : 1);
        if (m_Movement != 0)
            m_Flipped = m_Movement < 0;
    }
    auto& animation = HumanoidAnimationController();
    animation.SetTacticalSprinting(wantsTactical);
    animation.SetSprinting(m_Sprinting);
    animation.SetWalking(m_Movement != 0);
}

/// Without a direction he goes on the way he faces.
void PlayerController::Run(float speed)
{
    auto& input = InGameInputManager::Instance();
    if (input.HorizontalMovement() != 0)
        m_Flipped = input.HorizontalMovement() < 0;
    m_Movement = m_Flipped ? -speed : speed;
    input.ResetCrouch();
}

void PlayerController::ShowFacing()
{
    m_Flipped ? Flip() : Unflip();
    if (!IsMine())
        return;
    if (std::exchange(m_PreviousFlipped, m_Flipped) != m_Flipped)
        Send("SetFlipped", To::Others, m_Flipped);
    // Backwards, if he fires the other way.
    const float forwards = (m_Movement < 0) == m_Flipped ? 1.0f : -1.0f;
    HumanoidAnimationController().SetMoveSpeed(InGameEnvironmentManager::IsMoon() ? forwards / 2 : forwards);
}

void PlayerController::Teleport(Vec2 position)
{
    Object().SetPosition(position);
    SyncTransform()->Teleport(position);
    m_OnTeleport.Raise(position);
}
}
