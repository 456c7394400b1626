#include "engine/core/random.h"

#include <random>

namespace {
template <ChanceFor>
std::mt19937_64& Source()
{
    static std::mt19937_64 source{std::random_device{}()};
    return source;
}
}

template <ChanceFor Use>
void ChanceSource<Use>::Seed(uint64_t seed)
{
    Source<ChanceFor::Match>().seed(seed);
    Source<ChanceFor::Effects>().seed(seed);
}

template <ChanceFor Use>
int ChanceSource<Use>::Int(int min, int max)
{
    if (max <= min)
        return min;
    const auto range = static_cast<uint64_t>(static_cast<int64_t>(max) - min);
    return static_cast<int>(min + static_cast<int64_t>(Source<Use>()() % range));
}

template <ChanceFor Use>
float ChanceSource<Use>::Float(float min, float max)
{
    constexpr uint64_t Steps = 1 << 24;    // as many as a float between 0 and 1 can tell apart
    const float part = static_cast<float>(Source<Use>()() % (Steps + 1)) / static_cast<float>(Steps);
    return min + (max - min) * part;
}

template class ChanceSource<ChanceFor::Match>;
template class ChanceSource<ChanceFor::Effects>;
