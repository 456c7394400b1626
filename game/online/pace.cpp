#include "game/online/pace.h"

#include "engine/core/time.h"

#include <algorithm>

bool Pace::Take(double seconds)
{
    constexpr double Store = 2;    // seconds
    m_SpentUntil = std::max(m_SpentUntil, Time::RealNow() - Store);
    if (m_SpentUntil > Time::RealNow())
        return false;
    m_SpentUntil += seconds;
    return true;
}
