#pragma once

#include "game/kinds/difficulty.h"
#include "game/kinds/game_mode.h"

#include <string>

namespace Korvane {
/// Posts scores to the games service. A ranked mode has a leaderboard for each difficulty up to nightmare.
namespace LeaderboardManager {
/// Without a leaderboard or somebody signed in, nothing happens.
void Upload(GameMode mode, Difficulty difficulty, int score);
/// As the games service knows it. Empty, with an error, where there is no leaderboard.
std::string GetLeaderboardId(GameMode mode, Difficulty difficulty);
}
}
