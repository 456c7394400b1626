#pragma once

#include "game/kinds/difficulty.h"
#include "game/kinds/game_mode.h"

#include <span>

// The difficulties and modes that can be chosen for a room, and their indices in the menus' lists. An invalid index gives
// `None` and a value that isn't in the list gives index 0; both are logged as errors.

namespace Korvane::DifficultyUtil {
std::span<const Difficulty> Difficulties();
Difficulty GetDifficultyByIndex(int index);
int GetDifficultyIndex(Difficulty difficulty);
}

namespace Korvane::GameModeUtil {
/// Returns the modes that can be played in a room, in the order of the menus.
std::span<const GameMode> RoomModes();
GameMode GetGameModeByIndex(int index);
int GetGameModeIndex(GameMode mode);
}
