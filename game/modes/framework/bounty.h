#pragma once

#include "game/battle/display_texts.h"

namespace Korvane {
/// A reward for all players in the room: for the death of an enemy, or for something that the mode asked them to do.
struct Bounty {
    GotScoreType Message{};     // the reason that is shown with the points
    int Score = 0;              // 0: `Message` isn't shown
    float Cash = 0, EXP = 0;    // bonus, on top of what the mode pays for each kill
    int Kills = 0;              // added to the lifetime kills in the players' profiles

    bool operator==(const Bounty&) const = default;
};
/// The bounty for an ordinary enemy: it counts as a kill and brings no bonus.
inline constexpr Bounty PlainKill{.Kills = 1};
}
