#pragma once

#include "engine/core/enum_name.h"

namespace Korvane {
enum class Difficulty : int { None = -1, Easy = 0, Normal, Hard, Extreme, Nightmare, UltraNightmare, HellsHighway };
}

template <>
struct EnumRange<Korvane::Difficulty> {
    static constexpr int Min = -1;
    static constexpr int Max = 6;
};
