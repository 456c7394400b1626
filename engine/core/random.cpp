#include "engine/core/random.h"

#include <random>

namespace {
std::mt19937_64& Source()
{
    static std::mt19937_64 source{std::random_device{}()};
    return source;
}
}

void Random::Seed(uint64_t seed) { Source().seed(seed); }

int Random::Int(int min, int max)
{
    if (max <= min)
        return min;
    const auto range = static_cast<uint64_t>(static_cast<int64_t>(max) - min);
    return static_cast<int>(min + static_cast<int64_t>(Source()() % range));
}

float Random::Float(float min, float max)
{
    constexpr uint64_t Steps = 1 << 24;    // as many as a float between 0 and 1 can tell apart
    const float part = static_cast<float>(Source()() % (Steps + 1)) / static_cast<float>(Steps);
    return min + (max - min) * part;
}

bool Random::Percent(int percent) { return Int(0, 100) < percent; }
