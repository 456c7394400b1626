// How a soldier leaps away from what hurts him.

#include "engine/core/random.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/frame/game_settings.h"
#include "game/frame/global_data.h"

namespace Korvane {
using Weapon::DamageType;

namespace {
constexpr float LeapSeconds = 0.5f, LeapLockSeconds = 3;

/// A shot from afar makes him leap at once; from close by he must have been hurt this much.
constexpr float FarShot = 20;    // units
constexpr int FarShotChance = 75;
struct LeapRule {
    float Damage;
    int Chance;    // percent
};
constexpr LeapRule LeapRules[] = {{150, 50}, {100, 25}};
}

float HumanoidCharacterController::CalculateHealthDamage(const Weapon::DamageInfo& hit)
{
    const float value = Base::CalculateHealthDamage(hit);
    return m_Leaping ? value - value * GameSettings::AIEvasiveJumpDamageReduction : value;
}

void HumanoidCharacterController::OnHit(DamageType, float damage, float damageGiverDistance)
{
    if (Health().Dead() || GlobalData::Difficulty < Difficulty::UltraNightmare)
        return;
    if (m_Leaping || !m_CanEvade || m_LockEvade || Stunned() || Stumbled())
        return;
    m_AccumulatedDamage += damage;
    const bool isFar = damageGiverDistance >= FarShot;
    int chance = isFar ? FarShotChance : 0;
    for (const auto& rule : LeapRules) {
        if (chance == 0 && m_AccumulatedDamage >= rule.Damage)
            chance = rule.Chance;
    }
    if (chance > 0 && Random::Percent(chance)) {
        m_AccumulatedDamage = 0;
        Start(CoDoEvasiveJump(!isFar));
    }
}

Routine HumanoidCharacterController::CoDoEvasiveJump(bool locksAfterwards)
{
    m_Leaping = true;
    if (m_CurrentWeapon)
        HumanoidAnimationController().PlayLeapingAnimation(*m_CurrentWeapon);
    co_await Seconds(LeapSeconds);
    if (Health().Dead())
        co_return;
    if (m_CurrentWeapon)
        HumanoidAnimationController().SetWeaponStandAnimation(*m_CurrentWeapon);
    m_Leaping = false;
    if (locksAfterwards) {
        m_LockEvade = true;
        co_await Seconds(LeapLockSeconds);
        m_LockEvade = false;
    }
}

void HumanoidCharacterController::OnDead(DamageType damageType, float damageGiverDistance)
{
    Base::OnDead(damageType, damageGiverDistance);
    m_Leaping = m_LockEvade = false;
    m_AccumulatedDamage = 0;
}
}
