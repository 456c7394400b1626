/*
 * Keeps one generator for each purpose and maps its 64-bit output to ranges, so draws for one
 * purpose leave the other's sequence alone.
 */
#include "engine/core/random.h"

#include <random>

namespace {
template <RandomPurpose>
std::mt19937_64& Generator()
{
    static std::mt19937_64 generator{std::random_device{}()};    // the numbers differ from run to run until `Seed` is called
    return generator;
}
}

template <RandomPurpose Purpose>
void RandomSource<Purpose>::Seed(uint64_t seed)
{
    Generator<RandomPurpose::Match>().seed(seed);
    Generator<RandomPurpose::Effects>().seed(seed);
}

template <RandomPurpose Purpose>
int RandomSource<Purpose>::Int(int min, int max)
{
    if (max <= min)
        return min;
    // Widened to 64 bits first, because the difference can overflow an int: from -2000000000 to
    // 2000000000 it is 4000000000.
    const auto range = static_cast<uint64_t>(static_cast<int64_t>(max) - min);
    return static_cast<int>(min + static_cast<int64_t>(Generator<Purpose>()() % range));
}

template <RandomPurpose Purpose>
float RandomSource<Purpose>::Float(float min, float max)
{
    constexpr uint64_t Steps = 1 << 24;    // the precision of a float
    // The remainder runs from 0 to `Steps`, so the share can be exactly 1 and `max` is reachable.
    const float share = static_cast<float>(Generator<Purpose>()() % (Steps + 1)) / static_cast<float>(Steps);
    return min + (max - min) * share;
}

template class RandomSource<RandomPurpose::Match>;
template class RandomSource<RandomPurpose::Effects>;
