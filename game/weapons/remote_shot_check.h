#pragma once

#include "engine/core/math.h"
#include "game/online/quota.h"
#include "game/online/rate_limiter.h"

#include <map>

namespace Korvane {
class Health;
}

namespace Korvane::Weapon {
class WeaponBase;

/// Checks what another player's machine reports about a shot, because a manipulated program could report anything. The limits are what the
/// weapon can do with all bonuses, with some tolerance for bad connections. Reports of this machine are always accepted.
class RemoteShotCheck {
public:
    /// `player`: the number of the player whose machine has sent the report. May be the local player.
    RemoteShotCheck(const WeaponBase& weapon, int player);

    /// The kinds of reports. For each shot, a machine sends at most one of each.
    enum class Report { Hit, Explosion, Launch };
    /// Counts a report. Returns false if the weapon can't have fired again since the last one of this kind.
    bool TryAccept(Report report) const;

    /// Whether the weapon can hit this target: it must be on a layer that the shots can hit, and near enough.
    bool CanHit(const Health& target) const;
    bool IsInRange(Vec2 position) const;
    /// Returns the damage or the healed hit points, reduced to what the weapon can do at most.
    float LimitAmount(float amount) const;
    /// Returns the limit for the player's projectiles in the air. Null for the local player, who has no limit.
    Quota* ProjectileQuota() const;

private:
    bool IsFromThisMachine() const { return m_RemotePlayer == 0; }
    double MinShotInterval() const;

    const WeaponBase& m_Weapon;
    const int m_RemotePlayer;    // 0 if this machine has sent the report
};

/// The limits for the shots of one other player. They last for the whole match.
struct RemoteShotLimits {
    std::map<RemoteShotCheck::Report, RateLimiter> RateLimiters;
    Quota Projectiles{100};    // a flamethrower has about 15 in the air at the same time
};
}
