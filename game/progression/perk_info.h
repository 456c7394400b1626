#pragma once

#include "game/frame/perk_data.h"

#include <string>

namespace Korvane {
/// Returns the level and the EXP of a perk, and its effects at this level, in the player's language.
std::string GetPerkInfoText(const PerkData& perk);
}
