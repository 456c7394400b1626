#include "game/online/rate_limiter.h"

#include "engine/core/time.h"

#include <algorithm>

namespace Korvane {
/// Returns whether the player may act now. `interval`: the average seconds between two actions.
bool RateLimiter::TryAcquire(double interval)
{
    // A player who hasn't acted for a while may act faster for a moment: as often as would have been allowed in this time.
    constexpr double BurstSeconds = 2;
    const double now = Time::RealNow();
    m_NextAllowedAt = std::max(m_NextAllowedAt, now - BurstSeconds);
    if (m_NextAllowedAt > now)
        return false;
    m_NextAllowedAt += interval;
    return true;
}
}
