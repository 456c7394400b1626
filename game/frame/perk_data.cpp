#include "game/frame/perk_data.h"

#include <algorithm>

namespace Korvane {
/// Adds experience to the perk and raises its level as often as the experience suffices. Returns the levels that it has reached.
std::vector<PerkLevelUp> PerkData::AddEXP(int experience)
{
    exp = std::max(exp, 0) + experience;    // a damaged profile may contain a negative number
    std::vector<PerkLevelUp> levelUps;
    int expForNextLevel = GameSettings::GetREXP(level, tier);
    while (exp >= expForNextLevel) {
        if (level >= GameSettings::MaxPerkLevel) {
            exp = 0;    // there is no next level
            break;
        }
        exp -= expForNextLevel;
        ++level;
        const bool bringsCash = tier == 0;    // after the first tier-up, levels no longer bring cash
        const int cash = bringsCash ? level * GameSettings::LevelUpCashReward : 0;
        levelUps.push_back({level, expForNextLevel, cash});
        expForNextLevel = GameSettings::GetREXP(level, tier);
    }
    return levelUps;
}
}
