#pragma once

#include <cmath>

/// How often one player may do a thing: each time takes some seconds from a store that the clock fills again. So what a bad line
/// has held back may come all at once.
class Pace {
public:
    /// Whether he has time left for it, which is gone then.
    bool Take(double seconds);

private:
    double m_SpentUntil = -INFINITY;    // in real seconds since the start; at first the store is full
};
