#pragma once

#include "game/kinds/perk_type.h"

#include <vector>

/// Rooms can have a level limit: players need a perk that has at least this level.
namespace Korvane::LevelLimit {
std::vector<PerkType> FindPerksWithLevel(int minLevel);
/// The highest level that any of the player's perks has.
int GetBestPerkLevel();
/// If the active perk is below this level, activates the first perk that has at least this level. Changes nothing if there is none.
void ActivateQualifiedPerk(int minLevel);
}
