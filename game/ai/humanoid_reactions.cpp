// What happens to a soldier: leaps, flashes, blows, and what he leaves behind.

#include "engine/core/random.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/frame/chance.h"
#include "game/frame/game_settings.h"
#include "game/frame/global_data.h"

using namespace Korvane;
using Korvane::Weapon::DamageType;

namespace {
constexpr float LeapSeconds = 0.5f, LeapLockSeconds = 3, StumbleSeconds = 0.5f;

/// A shot from afar makes him leap at once; from close by he must have been hurt this much.
constexpr float FarShot = 20;    // units
constexpr int FarShotChance = 75;
struct LeapRule {
    float Damage;
    int Chance;    // percent
};
constexpr LeapRule LeapRules[] = {{150, 50}, {100, 25}};
}

float HumanoidCharacterController::CalculateHealthDamage(const NetworkIdentity* attacker, float value, DamageType damageType)
{
    value = HumanoidBaseController::CalculateHealthDamage(attacker, value, damageType);
    return m_Leaping ? value - value * GameSettings::AIEvasiveJumpDamageReduction : value;
}

void HumanoidCharacterController::OnHit(DamageType, float damage, float damageGiverDistance)
{
    if (Health().Dead() || GlobalData::Difficulty < Difficulty::UltraNightmare)
        return;
    if (m_Leaping || !m_CanEvade || m_LockEvade || m_Stunned || m_Stumbled)
        return;
    m_AccumulatedDamage += damage;
    const bool isFar = damageGiverDistance >= FarShot;
    int chance = isFar ? FarShotChance : 0;
    for (const auto& rule : LeapRules) {
        if (chance == 0 && m_AccumulatedDamage >= rule.Damage)
            chance = rule.Chance;
    }
    if (chance > 0 && Chance::Simulate(chance)) {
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

void HumanoidCharacterController::Stun(float seconds)
{
    m_CoStun.Stop();
    m_CoStun = Start(CoStun(seconds));
}

Routine HumanoidCharacterController::CoStun(float seconds)
{
    HumanoidAnimationController().PlayStunAnimation();
    m_Stunned = true;
    co_await Seconds(seconds);
    m_Stunned = false;
    if (Health().Alive() && m_CurrentWeapon)
        HumanoidAnimationController().SetWeaponStandAnimation(*m_CurrentWeapon);
}

void HumanoidCharacterController::Stumble()
{
    if (Health().Dead())
        return;
    if (!HasControl()) {
        Send("Stumble", To::Master);
        return;
    }
    m_CoStumble.Stop();
    m_CoStumble = Start(CoStumble());
}

Routine HumanoidCharacterController::CoStumble()
{
    HumanoidAnimationController().PlayStumbleAnimation(m_CurrentWeapon.Get());
    m_Stumbled = true;
    co_await Seconds(StumbleSeconds);
    m_Stumbled = false;
}

void HumanoidCharacterController::SetStumbleResistance(int percent)
{
    if (IsMaster())
        Send("SyncStumbleResistance", To::All, percent);
}

// The end.

void HumanoidCharacterController::OnDead(DamageType damageType, float damageGiverDistance)
{
    Base::OnDead(damageType, damageGiverDistance);
    if (IsMaster())
        SpawnItems();
    m_Stunned = m_Leaping = m_LockEvade = false;
    m_AccumulatedDamage = 0;
}

void HumanoidCharacterController::SpawnItems()
{
    for (const auto& drop : m_ItemDropInfoList) {
        if (Random::Percent(drop.chance))
            Send("SpawnItem", To::All, drop.itemName, m_ItemSpawnPosition->Position());
    }
}

/// Everybody finds it where he sees the body.
void HumanoidCharacterController::SpawnItem(std::string itemName, Vec3)
{
    HumanoidBaseController::SpawnItem(std::move(itemName), m_ItemSpawnPosition->Position());
}
