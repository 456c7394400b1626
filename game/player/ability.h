#pragma once

#include "engine/drawing/drawing.h"
#include "game/kinds/ability_type.h"
#include "game/kinds/game_mode.h"

#include <string>
#include <vector>

namespace Korvane {
/// An ability that the player can buy for one match, as the shop shows it.
struct AbilityGroup {
    AbilityType Type;
    std::string Name, Description;    // in the player's language
    Drawing Icon;
    int Cost;    // cash at level 0 and tier 0 of the perk; each level and tier raises the price in the shop
};

namespace Ability {
/// Returns the abilities that have an effect in this mode, the cheapest first.
std::vector<AbilityGroup> CreateAbilityTable(GameMode mode);
}
}
