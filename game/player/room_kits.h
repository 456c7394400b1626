#pragma once

#include "game/player/player_kit.h"

namespace Korvane {
/// Returns the kit of the player with this number in the room. The kit of another player contains only what that player's machine
/// publishes: the perk, the loadout, and the skills that the master needs.
PlayerKit KitOf(int playerNumber);

/// Returns the highest value that `valueOf` has for the kit of any player in the room, at least 0.
float MaxOfAllPlayers(float (*valueOf)(const PlayerKit& kit));
}
