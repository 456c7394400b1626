#pragma once

#include "game/kinds/game_mode.h"

/// The door from the menus into a match that the player fights alone.
namespace Korvane::MatchStart {
/// Whether there is a place for this mode.
bool IsPlayable(GameMode mode);
/// Opens a room of one, and goes where the chosen mode is played.
void LoadMatch();
}
