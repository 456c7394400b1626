#include "game/player/agility.h"

#include "engine/core/time.h"
#include "game/characters/hit_vfx.h"
#include "game/frame/game_settings.h"
#include "game/player/player_controller.h"

namespace Korvane {
namespace {
constexpr float StaminaPerLeap = 40;
constexpr float UsualLeapSeconds = 0.8f, MinLeapSeconds = 0.3f;
constexpr float AcceleratingSeconds = 0.2f;    // a leap gets faster during this time, and then slower
constexpr float LeapAcceleration = 5;          // 50 units per second², because a speed of 1 means 10 units a second
}

void Agility::OnCreate() { m_Player = Get<PlayerController>(); }

void Agility::BeginLife(const PlayerKit& kit)
{
    m_Stamina = m_MaxStamina = kit.MaxStamina;
    m_StaminaRecoveryAmount = kit.StaminaRecovery;
    const float savedSeconds = kit.Bonus(Skill::BunnyHop);
    m_LeapingEndTime = std::max(UsualLeapSeconds - savedSeconds, MinLeapSeconds);
}

void Agility::UpdateStamina(bool canRecover)
{
    if (canRecover && !m_Leaping)
        m_Stamina = std::min(m_Stamina + m_StaminaRecoveryAmount * Time::Delta(), m_MaxStamina);
    m_Player->HitVFX().SetStaminaValue(m_Stamina, m_MaxStamina);
}

/// Starts a leap, unless the stamina is too low or the character holds no weapon.
void Agility::TryEvasiveJump(bool left, float speed)
{
    if (m_Stamina < StaminaPerLeap || !m_Player->CurrentWeapon())
        return;
    DrainStamina(StaminaPerLeap);
    m_Player->HumanoidAnimationController().PlayLeapingAnimation(*m_Player->CurrentWeapon());
    m_Player->StopReload();
    m_Leaping = true;
    m_LeapLeft = left;
    m_LeapingTime = 0;
    m_CurrentLeapingSpeed = m_Player->m_Kit.WithGearBonus(GearStat::LeapSpeed, speed);
}

/// Returns the speed of the leap in this frame: positive to the right, negative to the left. Ends the leap when its time is over.
float Agility::HandleLeapMovement()
{
    const float acceleration = m_LeapingTime < AcceleratingSeconds ? LeapAcceleration : -LeapAcceleration;
    m_CurrentLeapingSpeed = std::max(m_CurrentLeapingSpeed + acceleration * Time::Delta(), 0.0f);
    m_LeapingTime += Time::Delta();
    const float leapDuration = m_LeapingEndTime;
    if (m_LeapingTime >= leapDuration) {
        m_Leaping = false;
        if (auto* weapon = m_Player->CurrentWeapon())
            m_Player->HumanoidAnimationController().SetWeaponStandAnimation(*weapon);
    }
    return m_LeapLeft ? -m_CurrentLeapingSpeed : m_CurrentLeapingSpeed;
}
}
