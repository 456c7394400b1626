#pragma once

#include "game/kinds/difficulty.h"
#include "game/kinds/game_mode.h"

#include <string>

namespace Korvane {
/// Sends scores to the leaderboards of the games service. Each ranked mode has one leaderboard for each difficulty up to `Nightmare`.
namespace LeaderboardManager {
/// Does nothing if there is no leaderboard for the match, or if nobody is signed in.
void Upload(GameMode mode, Difficulty difficulty, int score);
/// Returns the id of the leaderboard in the games service. If there is none, logs an error and returns an empty string.
std::string GetLeaderboardId(GameMode mode, Difficulty difficulty);
}
}
