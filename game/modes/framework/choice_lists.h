#pragma once

#include "game/kinds/difficulty.h"
#include "game/kinds/game_mode.h"

#include <span>

// Where difficulties and modes stand in the lists of a room's settings. What isn't in a list is logged, and stands for none
// or for the first.

namespace Korvane::DifficultyUtil {
std::span<const Difficulty> Difficulties();
Difficulty GetDifficultyByIndex(int index);
int GetDifficultyIndex(Difficulty difficulty);
}

namespace Korvane::GameModeUtil {
/// The modes that a room can play, in the order of the menus.
std::span<const GameMode> RoomModes();
GameMode GetGameModeByIndex(int index);
int GetGameModeIndex(GameMode mode);
}
