#pragma once

#include "game/kinds/difficulty.h"
#include "game/kinds/game_mode.h"

// Where difficulties and modes stand in the lists of a room's settings. What isn't in a list is logged, and stands for none
// or for the first.

namespace Korvane::DifficultyUtil {
Difficulty GetDifficultyByIndex(int index);
int GetDifficultyIndex(Difficulty difficulty);
}

namespace Korvane::GameModeUtil {
GameMode GetGameModeByIndex(int index);
int GetGameModeIndex(GameMode mode);
}
