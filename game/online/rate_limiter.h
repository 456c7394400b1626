#pragma once

#include <cmath>

namespace Korvane {
/// Limits how often another player may do something. Short bursts are allowed, because a bad connection holds messages back and then
/// delivers them all at once.
class RateLimiter {
public:
    /// Returns whether the action is allowed now, and counts it if so. `interval`: seconds between two actions, on average.
    bool TryAcquire(double interval);

private:
    double m_NextAllowedAt = -INFINITY;    // on the clock of `Time::RealNow`
};
}
