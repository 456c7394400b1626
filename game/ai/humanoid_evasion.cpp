// Soldiers leap away after hits, on the highest difficulties.

#include "engine/core/random.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/frame/game_settings.h"
#include "game/frame/global_data.h"

namespace Korvane {
using Weapon::DamageType;

namespace {
constexpr float LeapSeconds = 0.5f, LeapCooldown = 3;

// Any hit from far away can make the soldier leap. Hits from nearby must first have done a certain damage since the last leap.
constexpr float FarHitDistance = 20;    // units
constexpr int FarHitChance = 75;        // percent
struct LeapRule {
    float MinDamage;    // of all hits since the last leap
    int Chance;         // percent
};
constexpr LeapRule LeapRules[] = {{150, 50}, {100, 25}};    // the first rule that fits counts
}

float HumanoidCharacterController::CalculateHealthDamage(const Weapon::DamageInfo& hit)
{
    const float damage = Base::CalculateHealthDamage(hit);
    if (!m_Leaping)
        return damage;
    return damage - damage * GameSettings::AIEvasiveJumpDamageReduction;
}

/// Lets the soldier leap away after some hits, by chance. Only on the difficulty `UltraNightmare` and above.
void HumanoidCharacterController::OnHit(DamageType, float damage, float damageGiverDistance)
{
    if (Health().Dead() || GlobalData::Difficulty < Difficulty::UltraNightmare)
        return;
    const bool hasCooldown = m_LockEvade;
    const bool canLeap = m_CanEvade && !hasCooldown && !m_Leaping && !Stunned() && !Stumbled();
    if (!canLeap)
        return;
    m_AccumulatedDamage += damage;
    const int chance = GetEvadeChance(damageGiverDistance, m_AccumulatedDamage);
    if (chance == 0 || !Random::Percent(chance))
        return;
    m_AccumulatedDamage = 0;
    const bool needsCooldown = damageGiverDistance < FarHitDistance;    // after a hit from far away, he may leap again immediately
    Start(CoDoEvasiveJump(needsCooldown));
}

/// Returns the chance in percent that the soldier leaps away after a hit.
int HumanoidCharacterController::GetEvadeChance(float attackerDistance, float damageSinceLastLeap)
{
    if (attackerDistance >= FarHitDistance)
        return FarHitChance;
    for (const auto& rule : LeapRules) {
        if (damageSinceLastLeap >= rule.MinDamage)
            return rule.Chance;
    }
    return 0;
}

/// Lets the soldier leap away. With `needsCooldown`, he can't leap again for some seconds.
Routine HumanoidCharacterController::CoDoEvasiveJump(bool needsCooldown)
{
    m_Leaping = true;    // from now on, each physics step moves him away from the target
    if (m_CurrentWeapon)
        HumanoidAnimationController().PlayLeapingAnimation(*m_CurrentWeapon);
    co_await Seconds(LeapSeconds);
    if (Health().Dead())
        co_return;    // `OnDead` has already ended the leap
    if (m_CurrentWeapon)
        HumanoidAnimationController().SetWeaponStandAnimation(*m_CurrentWeapon);
    m_Leaping = false;
    if (needsCooldown) {
        m_LockEvade = true;
        co_await Seconds(LeapCooldown);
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
