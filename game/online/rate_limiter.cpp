#include "game/online/rate_limiter.h"

#include "engine/core/time.h"

#include <algorithm>

namespace Korvane {
bool RateLimiter::TryAcquire(double interval)
{
    constexpr double BurstSeconds = 2;    // after a pause, the actions of so many seconds are allowed at once
    m_NextAllowedAt = std::max(m_NextAllowedAt, Time::RealNow() - BurstSeconds);
    if (m_NextAllowedAt > Time::RealNow())
        return false;
    m_NextAllowedAt += interval;
    return true;
}
}
