#pragma once

#include "game/frame/singletons.h"
#include "game/kinds/difficulty.h"
#include "game/kinds/game_mode.h"

/// Posts scores to the games service. A ranked mode has a leaderboard for each difficulty up to nightmare.
class LeaderboardManager : public PersistentManager<LeaderboardManager> {
public:
    /// Without a leaderboard or somebody signed in, nothing happens.
    static void Upload(Korvane::GameMode mode, Korvane::Difficulty difficulty, int score);
    /// As the games service knows it. Empty, with an error, where there is no leaderboard.
    static std::string GetLeaderboardId(Korvane::GameMode mode, Korvane::Difficulty difficulty);
};
