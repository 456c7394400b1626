#pragma once

#include "engine/core/enum_name.h"
#include "engine/core/error.h"
#include "game/frame/global_data.h"

#include <string>

namespace Korvane {
/// Of seven values, from `Easy` to `HellsHighway`, that of this match.
template <class T>
const T& ByDifficulty(const T (&values)[7], const char* complaint = "Invalid Difficulty: ")
{
    const auto index = static_cast<size_t>(GlobalData::Difficulty);
    if (index >= std::size(values))
        throw Error(complaint + EnumName(GlobalData::Difficulty));
    return values[index];
}

/// The same, with a value for a match that has no difficulty.
template <class T>
T ByDifficultyOr(T none, const T (&values)[7])
{
    return GlobalData::Difficulty == Difficulty::None ? none : ByDifficulty(values);
}
}
