#pragma once

#include "game/frame/achievement_manager.h"
#include "game/frame/player_data.h"
#include "game/kinds/difficulty.h"
#include "game/kinds/game_mode.h"

namespace Korvane {
/// How a match ended, as far as the player is honoured for it.
struct MatchEnd {
    Korvane::GameMode GameMode{};
    Korvane::Difficulty Difficulty = Difficulty::Normal;
    bool IsCleared = false;
    bool WentLoud = false;        // a stealth mission that didn't stay one
    bool HasLeveledUp = false;    // for a reward
};

/// All that the player deserves now, for this match and for his life so far; what he has already comes again.
std::vector<Achievement> EarnedAchievements(const MatchEnd& match, const PlayerData& profile, const PerkData& perk);

/// What the player has to do for it, in his language.
std::string HowToEarn(Achievement achievement);
}
