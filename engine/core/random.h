#pragma once

#include <cstddef>
#include <cstdint>
#include <iterator>

enum class RandomPurpose : uint8_t { Match, Effects };

/// A random number generator that the whole program shares. It starts with a random seed; tests and `--seed` set a fixed one.
template <RandomPurpose>
class RandomSource {
public:
    /// Seeds `Random` and `EffectRandom`.
    static void Seed(uint64_t seed);
    /// A whole number from `min` to `max - 1`. Returns `min` if `max` isn't greater than `min`.
    static int Int(int min, int max);
    /// A number from `min` to `max`, both included.
    static float Float(float min, float max);
    /// True in `percent` of 100 cases.
    static bool Percent(int percent) { return Int(0, 100) < percent; }
    /// A random element of `list`, which must not be empty.
    template <class List>
    static decltype(auto) Pick(List&& list)
    {
        return list[static_cast<size_t>(Int(0, static_cast<int>(std::size(list))))];
    }
};

/// For everything that decides how a match goes. The machines of a room draw different numbers. If all players must see the same result,
/// one machine has to draw it and send it to the others.
using Random = RandomSource<RandomPurpose::Match>;
/// For what is only seen or heard. It is separate, so that one spark more doesn't change the numbers that `Random` returns.
using EffectRandom = RandomSource<RandomPurpose::Effects>;
