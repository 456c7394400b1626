#pragma once

#include "engine/drawing/drawing.h"
#include "game/kinds/ability_type.h"
#include "game/kinds/game_mode.h"

#include <string>
#include <vector>

namespace Korvane {
/// A help for one battle, as the player buys it.
struct AbilityGroup {
    AbilityType Type;
    std::string Name, Description;    // in his language
    Drawing Icon;
    int Cost;    // cash, for a beginner
};

namespace Ability {
/// Those that are of use in a mode, from the cheapest to the dearest.
std::vector<AbilityGroup> CreateAbilityTable(GameMode mode);
}
}
