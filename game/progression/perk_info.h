#pragma once

#include "game/frame/perk_data.h"

#include <string>

namespace Korvane {
/// How far the player has come with a perk, and what it does for him at this level, in his language.
std::string GetPerkInfoText(const PerkData& perk);
}
