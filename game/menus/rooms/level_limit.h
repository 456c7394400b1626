#pragma once

#include "game/kinds/perk_type.h"

#include <vector>

/// Rooms may ask for a perk of some level.
namespace Korvane::LevelLimit {
/// Those of the player that reach it.
std::vector<PerkType> PerksFrom(int level);
int HighestLevel();
/// Where the perk in use doesn't reach it, the first that does takes its place.
void TakePerkFrom(int level);
}
