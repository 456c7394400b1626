#include "game/player/agility.h"

#include "engine/core/time.h"
#include "game/characters/hit_vfx.h"
#include "game/frame/game_settings.h"
#include "game/player/player_controller.h"

namespace Korvane {
namespace {
constexpr float LeapStamina = 40;
constexpr float LongestLeap = 0.8f, ShortestLeap = 0.3f;         // seconds
constexpr float LeapRiseSeconds = 0.2f, LeapAcceleration = 5;    // faster first, then slower
}

void Agility::OnCreate() { m_Player = Get<PlayerController>(); }

void Agility::BeginLife(const PlayerKit& kit)
{
    m_Stamina = m_MaxStamina = kit.MaxStamina;
    m_StaminaRecoveryAmount = kit.StaminaRecovery;
    m_LeapingEndTime = std::max(LongestLeap - kit.Of(Skill::BunnyHop), ShortestLeap);
}

void Agility::UpdateStamina(bool rests)
{
    if (rests && !m_Leaping)
        m_Stamina = std::min(m_Stamina + m_StaminaRecoveryAmount * Time::Delta(), m_MaxStamina);
    m_Player->HitVFX().SetStaminaValue(m_Stamina, m_MaxStamina);
}

void Agility::TryEvasiveJump(bool left, float speed)
{
    m_LeapLeft = left;
    if (m_Stamina < LeapStamina || !m_Player->CurrentWeapon())
        return;
    DrainStamina(LeapStamina);
    m_Player->HumanoidAnimationController().PlayLeapingAnimation(*m_Player->CurrentWeapon());
    m_Player->StopReload();
    m_Leaping = true;
    m_LeapingTime = 0;
    m_CurrentLeapingSpeed = m_Player->m_Kit.WithGear(GearStat::LeapSpeed, speed);
}

float Agility::HandleLeapMovement()
{
    const float change = LeapAcceleration * Time::Delta();
    m_CurrentLeapingSpeed = std::max(m_CurrentLeapingSpeed + (m_LeapingTime < LeapRiseSeconds ? change : -change), 0.0f);
    m_LeapingTime += Time::Delta();
    if (m_LeapingTime >= m_LeapingEndTime) {
        m_Leaping = false;
        if (auto* weapon = m_Player->CurrentWeapon())
            m_Player->HumanoidAnimationController().SetWeaponStandAnimation(*weapon);
    }
    return m_LeapLeft ? -m_CurrentLeapingSpeed : m_CurrentLeapingSpeed;
}
}
