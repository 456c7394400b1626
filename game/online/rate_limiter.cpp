#include "game/online/rate_limiter.h"

#include "engine/core/time.h"

#include <algorithm>

namespace Korvane {
/// Returns whether the player may act now, and counts the action if so. `interval`: the average seconds between two actions.
bool RateLimiter::TryAcquire(double interval)
{
    // After a pause, the player may do as many actions at once as normally in this time.
    constexpr double BurstSeconds = 2;
    const double now = Time::RealNow();
    m_NextAllowedAt = std::max(m_NextAllowedAt, now - BurstSeconds);
    if (m_NextAllowedAt > now)
        return false;
    m_NextAllowedAt += interval;
    return true;
}
}
