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

/// After a hit, may let the soldier leap away, by chance. Only on the difficulty `UltraNightmare` and above.
void HumanoidCharacterController::OnHit(DamageType, float damage, float damageGiverDistance)
{
    if (Health().Dead() || GlobalData::Difficulty < Difficulty::UltraNightmare)
        return;
    if (m_Leaping || !m_CanEvade || m_LockEvade || Stunned() || Stumbled())    // `m_LockEvade`: the cooldown of the last leap still runs
        return;
    m_AccumulatedDamage += damage;
    const int chance = GetEvadeChance(damageGiverDistance);
    if (chance == 0 || !Random::Percent(chance))
        return;
    m_AccumulatedDamage = 0;
    const bool hasCooldown = damageGiverDistance < FarHitDistance;    // a leap after a hit from far away has no cooldown
    Start(CoDoEvasiveJump(hasCooldown));
}

/// Returns the chance in percent that the soldier leaps away after a hit. For hits from nearby, it grows with the damage that they have
/// done since the last leap.
int HumanoidCharacterController::GetEvadeChance(float attackerDistance) const
{
    if (attackerDistance >= FarHitDistance)
        return FarHitChance;
    for (const auto& rule : LeapRules) {
        if (m_AccumulatedDamage >= rule.MinDamage)
            return rule.Chance;
    }
    return 0;
}

/// Lets the soldier leap away. With `hasCooldown`, he can't leap again for some seconds.
Routine HumanoidCharacterController::CoDoEvasiveJump(bool hasCooldown)
{
    m_Leaping = true;
    if (m_CurrentWeapon)
        HumanoidAnimationController().PlayLeapingAnimation(*m_CurrentWeapon);
    co_await Seconds(LeapSeconds);
    if (Health().Dead())    // `OnDead` has reset everything
        co_return;
    if (m_CurrentWeapon)
        HumanoidAnimationController().SetWeaponStandAnimation(*m_CurrentWeapon);
    m_Leaping = false;
    if (!hasCooldown)
        co_return;
    m_LockEvade = true;    // until this is false again, `OnHit` starts no leap
    co_await Seconds(LeapCooldown);
    m_LockEvade = false;
}

void HumanoidCharacterController::OnDead(DamageType damageType, float damageGiverDistance)
{
    Base::OnDead(damageType, damageGiverDistance);
    m_Leaping = m_LockEvade = false;
    m_AccumulatedDamage = 0;
}
}
