#pragma once

#include "game/kinds/game_mode.h"

/// Starts a match in which the player plays alone.
namespace Korvane::MatchStart {
/// Whether the scene of this mode exists.
bool IsPlayable(GameMode mode);
/// Enters an offline room and loads the scene of `GlobalData::GameMode`.
void LoadMatch();
}
