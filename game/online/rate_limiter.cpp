#include "game/online/rate_limiter.h"

#include "engine/core/time.h"

#include <algorithm>

namespace Korvane {
/// Returns whether the player may act now, and counts the action if so. `interval`: the average seconds between two actions.
bool RateLimiter::TryAcquire(double interval)
{
    constexpr double BurstSeconds = 2;    // after a pause, the player may catch up on the actions of this many seconds at once
    const double now = Time::RealNow();
    m_NextAllowedAt = std::max(m_NextAllowedAt, now - BurstSeconds);
    if (m_NextAllowedAt > now)
        return false;
    m_NextAllowedAt += interval;
    return true;
}
}
