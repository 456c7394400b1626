#pragma once

#include "game/modes/framework/difficulty.h"
#include "game/player/perk_data.h"

namespace Korvane {
/// What menus and matches share while the program runs. None of it is saved.
struct GlobalData {
    inline static Korvane::Difficulty Difficulty = Korvane::Difficulty::Easy;
    /// The perk chosen for the match; it belongs to the profile. None before one is chosen.
    inline static PerkData* ActivePerk = nullptr;
};
}
