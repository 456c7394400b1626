// How the player's soldier walks, runs and leaps, and what it costs him.

#include "engine/core/time.h"
#include "game/battle/in_game_environment_manager.h"
#include "game/battle/in_game_input_manager.h"
#include "game/characters/hit_vfx.h"
#include "game/frame/game_settings.h"
#include "game/player/bonuses.h"
#include "game/player/emotes.h"
#include "game/player/player_controller.h"

namespace Korvane {
namespace {
constexpr float SprintRate = 1.5f, TacticalSprintRate = 2, CrouchRate = 0.75f;
constexpr float TacticalSprintDrain = 40;    // stamina a second
constexpr float EmptyStamina = 1, LeapStamina = 40;
constexpr float LeapRiseSeconds = 0.2f, LeapAcceleration = 5;    // faster first, then slower
}

void PlayerController::HandleLeapInput()
{
    const auto& input = InGameInputManager::Instance();
    const bool left = input.Is(BattleInput::LeapLeft), right = input.Is(BattleInput::LeapRight);
    if (m_Leaping || (!left && !right && !input.Is(BattleInput::LeapFacingDirection)))
        return;
    m_Emotes->Finish();
    if (left || right)
        m_Flipped = left;    // he turns even if he is too tired to leap
    m_LeapLeft = m_Flipped;
    TryEvasiveJump();
}

void PlayerController::Walk()
{
    auto& input = InGameInputManager::Instance();
    m_Sprinting = input.Is(BattleInput::Sprint);
    const bool wantsTactical = input.Is(BattleInput::TacticalSprint) && !IsReloading() && !IsThrowingGrenade();
    m_TacticalSprinting = wantsTactical && m_Stamina > EmptyStamina;
    if (m_Stamina <= EmptyStamina)
        input.ResetTacticalSprint();
    if (m_TacticalSprinting) {
        const auto& perk = Bonuses::ActivePerk();
        const float saved = perk.perkType == PerkType::Rifleman
                                ? GameSettings::PerkRiflemanTacticalSprintStaminaComsumptionBonusValue * static_cast<float>(perk.level)
                                : 0;
        DrainStamina(TacticalSprintDrain * (1 - saved) * Time::Delta());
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

void PlayerController::DrainStamina(float amount) { m_Stamina = std::max(m_Stamina - amount, 0.0f); }

void PlayerController::UpdateStamina()
{
    if (!m_TacticalSprinting && !m_Leaping)
        m_Stamina = std::min(m_Stamina + m_StaminaRecoveryAmount * Time::Delta(), m_MaxStamina);
    HitVFX().SetStaminaValue(m_Stamina, m_MaxStamina);
}

void PlayerController::TryEvasiveJump()
{
    if (m_Stamina < LeapStamina || !CurrentWeapon())
        return;
    DrainStamina(LeapStamina);
    HumanoidAnimationController().PlayLeapingAnimation(*CurrentWeapon());
    StopReload();
    m_Leaping = true;
    m_LeapingTime = 0;
    m_CurrentLeapingSpeed = m_MoveSpeed * SprintRate;
    for (int boots = Bonuses::CountGadgets(Equipment::CharacterGadget_ReconBoots1); boots > 0; --boots)
        m_CurrentLeapingSpeed += m_CurrentLeapingSpeed * GameSettings::CharacterGadgetReconBootsDodgeSpeedBonusValue;
}

void PlayerController::HandleLeapMovement()
{
    const float change = LeapAcceleration * Time::Delta();
    m_CurrentLeapingSpeed = std::max(m_CurrentLeapingSpeed + (m_LeapingTime < LeapRiseSeconds ? change : -change), 0.0f);
    m_Movement = m_LeapLeft ? -m_CurrentLeapingSpeed : m_CurrentLeapingSpeed;
    m_LeapingTime += Time::Delta();
    if (m_LeapingTime < m_LeapingEndTime)
        return;
    m_Leaping = false;
    if (CurrentWeapon())
        HumanoidAnimationController().SetWeaponStandAnimation(*CurrentWeapon());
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

void PlayerController::Teleport(Vec3 position)
{
    Object().SetPosition(position);
    SyncTransform()->Teleport(position);
    m_OnTeleport.Raise(position);
}
}
