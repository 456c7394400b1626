#pragma once

#include "game/frame/achievement_manager.h"
#include "game/frame/player_data.h"
#include "game/kinds/difficulty.h"
#include "game/kinds/game_mode.h"

namespace Korvane {
/// The facts about a finished match that decide which achievements the player earns.
struct MatchEnd {
    Korvane::GameMode GameMode{};
    Korvane::Difficulty Difficulty = Difficulty::Normal;
    bool IsCleared = false;
    bool WentLoud = false;               // whether the alarm was raised in a stealth mission
    bool HasReachedPaidLevel = false;    // whether the perk has reached a level with a cash reward in this match
};

/// Returns the achievements for this match and for the totals in the profile. Some of them may be unlocked already.
std::vector<Achievement> EarnedAchievements(const MatchEnd& match, const PlayerData& profile, const PerkData& perk);

/// Describes what the player has to do for the achievement.
std::string HowToEarn(Achievement achievement);
}
