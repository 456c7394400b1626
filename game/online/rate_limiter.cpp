#include "game/online/rate_limiter.h"

#include "engine/core/time.h"

#include <algorithm>

namespace Korvane {
/// Returns whether the player may act now, and counts the action if so. `interval`: the average seconds between two actions.
bool RateLimiter::TryAcquire(double interval)
{
    // After a pause, a player may do several actions without any interval: about as many as are otherwise allowed in this number of
    // seconds.
    constexpr double BurstSeconds = 2;
    const double now = Time::RealNow();
    // Each action moves this time on by `interval`. It may lag behind by `BurstSeconds`, so that several actions fit in before `now`.
    m_NextAllowedAt = std::max(m_NextAllowedAt, now - BurstSeconds);
    if (m_NextAllowedAt > now)
        return false;
    m_NextAllowedAt += interval;
    return true;
}
}
