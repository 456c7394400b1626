#pragma once

#include "game/battle/display_texts.h"

namespace Korvane {
/// What all players get when one of a kind falls, or when something is done that was asked of them.
struct Bounty {
    GotScoreType Message{};     // says what the points are for
    int Score = 0;              // 0: nothing is said
    float Cash = 0, EXP = 0;    // beyond what all kills bring. Each kind is added up and rounded down by itself.
    int Kills = 0;              // that count for their lives

    bool operator==(const Bounty&) const = default;
};
/// One of many.
inline constexpr Bounty PlainKill{.Kills = 1};
}
