#include "game/weapons/remote_shot_check.h"

#include "game/battle/in_game_manager.h"
#include "game/characters/base_character_controller.h"
#include "game/weapons/weapon_base.h"

#include <algorithm>

namespace Korvane::Weapon {
namespace {
// Limits for the values of a weapon with all possible bonuses, as multiples of its raw values.
constexpr float MaxDamageFactor = 50;
constexpr float MaxRangeFactor = 3.5f;
constexpr float MinFireRateFactor = 0.25f;    // for the time between two shots; low enough for players who fire two weapons in turn
constexpr float MinReloadFactor = 0.15f;

constexpr float RangeTolerance = 12;    // units; both characters may have moved since, vehicles are wide, and some rounds explode
}

RemoteShotCheck::RemoteShotCheck(const WeaponBase& weapon, int player)
    : m_Weapon(weapon), m_RemotePlayer(player == RoomClient::Main().LocalPlayer().Number ? 0 : player)
{
}

/// Returns a lower limit for the average time between two shots, in seconds. No weapon of this kind fires faster, even with all bonuses.
double RemoteShotCheck::MinShotInterval() const
{
    const bool isBurst = m_Weapon.m_WeaponFireType == WeaponFireType::Burst;
    const float secondsBetweenShots = isBurst ? std::min(m_Weapon.m_FireRate, m_Weapon.m_BurstFireRate) : m_Weapon.m_FireRate;
    const float minByFireRate = MinFireRateFactor * secondsBetweenShots;
    const bool reloadsEachRound = m_Weapon.m_WeaponReloadType == WeaponReloadType::Insert;
    const int roundsPerReload = reloadsEachRound ? 1 : std::max(m_Weapon.m_ClipSize, 1);
    const float reloadSecondsPerRound = m_Weapon.m_ReloadTime / static_cast<float>(roundsPerReload);
    const float minByReload = m_Weapon.m_ConsumeAmmo ? MinReloadFactor * reloadSecondsPerRound : 0;
    // The longer one, not the sum: a weapon that is reloaded after each shot can be reloaded during the pause between two shots.
    return std::max(minByFireRate, minByReload);
}

bool RemoteShotCheck::TryAccept(Report report) const
{
    if (IsFromThisMachine())
        return true;
    return InGameManager::Instance().m_RemoteShotLimits[m_RemotePlayer].RateLimiters[report].TryAcquire(MinShotInterval());
}

bool RemoteShotCheck::CanHit(const Health& target) const
{
    if (IsFromThisMachine())
        return true;
    const bool isOnHitLayer = (m_Weapon.ShootingMask() >> target.Object().Layer() & 1) != 0;
    return isOnHitLayer && IsInRange(target.Object().Position());
}

bool RemoteShotCheck::IsInRange(Vec2 position) const
{
    if (IsFromThisMachine())
        return true;
    const auto* shooter = m_Weapon.OwnerController();
    const float maxDistance = MaxRangeFactor * m_Weapon.m_Range + RangeTolerance;
    return shooter && Distance(shooter->Object().Position(), position) <= maxDistance;
}

float RemoteShotCheck::LimitAmount(float amount) const
{
    if (IsFromThisMachine())
        return amount;
    const float maxAmount = MaxDamageFactor * m_Weapon.m_Damage * static_cast<float>(std::max(m_Weapon.m_Pellets, 1));
    return std::clamp(amount, 0.0f, maxAmount);
}

Quota* RemoteShotCheck::ProjectileQuota() const
{
    if (IsFromThisMachine())
        return nullptr;
    return &InGameManager::Instance().m_RemoteShotLimits[m_RemotePlayer].Projectiles;
}
}
