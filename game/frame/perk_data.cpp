#include "game/frame/perk_data.h"

#include <algorithm>

namespace Korvane {
/// Adds experience to the perk and raises its level as often as the experience suffices. Returns the levels that it has reached.
std::vector<PerkLevelUp> PerkData::AddEXP(int experience)
{
    std::vector<PerkLevelUp> levels;
    exp = std::max(exp, 0) + experience;                  // a damaged profile may contain a negative number
    int required = GameSettings::GetREXP(level, tier);    // the experience that the next level needs
    while (exp >= required) {
        if (level >= GameSettings::MaxPerkLevel) {
            exp = 0;    // there is no next level
            break;
        }
        exp -= required;
        ++level;
        const int cash = tier == 0 ? level * GameSettings::LevelUpCashReward : 0;    // after a tier-up, levels bring no cash
        levels.push_back({level, required, cash});
        required = GameSettings::GetREXP(level, tier);
    }
    return levels;
}
}
