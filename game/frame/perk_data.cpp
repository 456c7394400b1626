#include "game/frame/perk_data.h"

#include <algorithm>

namespace Korvane {
std::vector<PerkLevelUp> PerkData::Gain(int experience)
{
    std::vector<PerkLevelUp> levels;
    exp = std::max(exp, 0) + experience;
    for (int required; exp >= (required = GameSettings::GetREXP(level, tier));) {
        if (level >= GameSettings::MaxPerkLevel) {
            exp = 0;
            break;
        }
        exp -= required;
        ++level;
        levels.push_back({level, required, tier == 0 ? level * GameSettings::LevelUpCashReward : 0});
    }
    return levels;
}
}
