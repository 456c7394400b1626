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

/// What a friend's machine says of a shot, held against what his weapon can do: with room for every bonus, and for a slow line.
/// What this machine has worked out itself always holds.
class FriendsShot {
public:
    /// By the number of the player who says it.
    FriendsShot(const WeaponBase& weapon, int player);

    /// What he says of a shot, each once.
    enum class News { Hit, Blast, Launch };
    /// Takes the time of one more shot from what he has had. False if he can't have fired again already.
    bool TakeTime(News news) const;

    /// Whether such shots meet this one at all, and so far away.
    bool CanHit(const Health& target) const;
    bool Reaches(Vec2 place) const;
    /// No more than all bonuses together make of the weapon.
    float Believed(float damage) const;
    /// His projectiles that are under way. Null: this machine's aren't counted.
    Quota* InTheAir() const;

private:
    double LeastSeconds() const;

    const WeaponBase& m_Weapon;
    const int m_Player;    // 0: this machine's
};

/// What one friend has fired of late. The match keeps it.
struct FriendsFire {
    std::map<FriendsShot::News, RateLimiter> RateLimiters;
    Quota InTheAir{100};    // projectiles: a flamethrower has some 15 at once
};
}
