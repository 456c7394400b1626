#pragma once

#include <cstddef>
#include <cstdint>
#include <iterator>

enum class ChanceFor : uint8_t { Match, Effects };

/// A source of chance that the whole run shares. Seeded from the clock, or by tests and `--seed`.
template <ChanceFor>
class ChanceSource {
public:
    /// Seeds all sources.
    static void Seed(uint64_t seed);
    /// A whole number from `min` up to, not including, `max`; `min` where the range is empty.
    static int Int(int min, int max);
    /// Both ends included.
    static float Float(float min, float max);
    /// True in `percent` of 100 cases.
    static bool Percent(int percent) { return Int(0, 100) < percent; }
    /// Any element of a list that isn't empty.
    template <class List>
    static decltype(auto) Pick(List&& list)
    {
        return list[static_cast<size_t>(Int(0, static_cast<int>(std::size(list))))];
    }
};

/// What decides matches.
using Random = ChanceSource<ChanceFor::Match>;
/// What is only seen or heard: a spark more, or a friend's machine that shows fewer, changes no match.
using EffectRandom = ChanceSource<ChanceFor::Effects>;
