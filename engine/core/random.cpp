#include "engine/core/random.h"

#include <random>

namespace {
using Source = std::mt19937_64;

Source& Match()
{
    static Source source{std::random_device{}()};
    return source;
}

Source& Effects()
{
    static Source source{std::random_device{}()};
    return source;
}

int IntFrom(Source& source, int min, int max)
{
    if (max <= min)
        return min;
    const auto range = static_cast<uint64_t>(static_cast<int64_t>(max) - min);
    return static_cast<int>(min + static_cast<int64_t>(source() % range));
}

float FloatFrom(Source& source, float min, float max)
{
    constexpr uint64_t Steps = 1 << 24;    // as many as a float between 0 and 1 can tell apart
    const float part = static_cast<float>(source() % (Steps + 1)) / static_cast<float>(Steps);
    return min + (max - min) * part;
}
}

void Random::Seed(uint64_t seed)
{
    Match().seed(seed);
    Effects().seed(seed);
}

int Random::Int(int min, int max) { return IntFrom(Match(), min, max); }
float Random::Float(float min, float max) { return FloatFrom(Match(), min, max); }
bool Random::Percent(int percent) { return Int(0, 100) < percent; }

int EffectRandom::Int(int min, int max) { return IntFrom(Effects(), min, max); }
float EffectRandom::Float(float min, float max) { return FloatFrom(Effects(), min, max); }
bool EffectRandom::Percent(int percent) { return Int(0, 100) < percent; }
