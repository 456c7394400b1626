#pragma once

#include "engine/core/enum_name.h"
#include "engine/core/error.h"
#include "game/frame/global_data.h"

#include <string>

namespace Korvane {
/// Returns the value for the difficulty of this match. `values` holds one for each difficulty, from `Easy` to `HellsHighway`.
template <class T>
const T& ByDifficulty(const T (&values)[7], const char* errorPrefix = "Invalid Difficulty: ")
{
    const auto index = static_cast<size_t>(GlobalData::Difficulty);
    if (index >= std::size(values))
        throw Error(errorPrefix + EnumName(GlobalData::Difficulty));
    return values[index];
}

/// Like `ByDifficulty`, but returns `fallback` if the match has no difficulty.
template <class T>
T ByDifficultyOr(T fallback, const T (&values)[7])
{
    return GlobalData::Difficulty == Difficulty::None ? fallback : ByDifficulty(values);
}
}
