#pragma once

#include "game/frame/mode_table.h"
#include "game/frame/player_records.h"
#include "game/kinds/difficulty.h"
#include "game/kinds/game_length.h"
#include "game/kinds/game_mode.h"

#include <optional>

namespace Korvane {
/// Everything that decides on the reward of a finished match.
struct MatchFacts {
    Korvane::GameMode GameMode{};
    Korvane::Difficulty Difficulty = Difficulty::Normal;
    Korvane::GameLength GameLength = GameLength::Standard;
    std::optional<GameEventType> Season{};
    int Kills = 0, LifetimeKills = 0;    // the second count for all his life
    bool IsCleared = false;
    bool IsInStealth = false;    // nobody has noticed the players, where that counts

    // What the mode pays.
    ModePay Pays{};
    int ExtraCashReward = 0, ExtraEXPReward = 0;

    // What the player did and has.
    int PerkBonusEXP = 0, CollectedCash = 0;
    float RewardBoost = 0;
    PerkEquipment Loadout{};    // of the perk that he played
    int RichmanLevel = 0, MilitarySchoolLevel = 0;
    bool HasVeteran = false, HasKnowledgeBoost = false, IsTaskForceMember = false;

    // Who was there.
    int OnlinePlayers = 0;    // 0: played alone
    int PrivilegedTacticians = 0;
};

/// What the match pays, to the player's purse and to his perk.
struct MatchRewards {
    int RewardCash = 0, ExtraCash = 0, RewardEXP = 0, ExtraEXP = 0;
};

/// Friends hear from their host what was done. No more of it counts than can have happened in the seconds that they played.
void LimitToTime(MatchFacts& match, float seconds);

MatchRewards CalculateRewards(const MatchFacts& match);
}
