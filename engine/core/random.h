#pragma once

#include <cstddef>
#include <cstdint>

/// The run's shared source of chance, which decides matches. Seeded from the clock, or by tests and `--seed`.
namespace Random {
/// Seeds `EffectRandom` too.
void Seed(uint64_t seed);
/// A whole number from `min` up to, not including, `max`; `min` where the range is empty.
int Int(int min, int max);
/// Both ends included.
float Float(float min, float max);
/// True in `percent` of 100 cases.
bool Percent(int percent);

/// Any element of a list that isn't empty.
template <class List>
decltype(auto) Pick(List&& list)
{
    return list[static_cast<size_t>(Int(0, static_cast<int>(std::size(list))))];
}
}

/// The same for what is only seen or heard: a spark more, or a friend's machine that shows fewer, changes no match.
namespace EffectRandom {
int Int(int min, int max);
float Float(float min, float max);
bool Percent(int percent);

template <class List>
decltype(auto) Pick(List&& list)
{
    return list[static_cast<size_t>(Int(0, static_cast<int>(std::size(list))))];
}
}
