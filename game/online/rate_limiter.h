#pragma once

#include <cmath>

namespace Korvane {
/// Limits how often another player may do something. It allows short bursts, because a bad connection may delay messages and then deliver
/// all of them together.
class RateLimiter {
public:
    /// Returns whether the player may act now, and counts the action if so. `interval`: the average seconds between two actions.
    bool TryAcquire(double interval);

private:
    double m_NextAllowedAt = -INFINITY;    // on the clock of `Time::RealNow`
};
}
