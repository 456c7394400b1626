#pragma once

#include "game/frame/mode_table.h"
#include "game/frame/player_records.h"
#include "game/kinds/difficulty.h"
#include "game/kinds/game_length.h"
#include "game/kinds/game_mode.h"

#include <optional>

namespace Korvane {
/// The facts from which the game computes what a finished match adds to the profile.
struct MatchFacts {
    Korvane::GameMode GameMode{};
    Korvane::Difficulty Difficulty = Difficulty::Normal;
    Korvane::GameLength GameLength = GameLength::Standard;
    std::optional<GameEventType> Season{};
    int PaidKills = 0;                // kills for which the mode pays `RewardOfMode.KillCash` and `RewardOfMode.KillEXP` each
    int KillsForLifetimeTotal = 0;    // added to the total kills in the profile; they don't change the reward
    bool IsCleared = false;
    bool IsInStealth = false;    // whether this is a stealth mission in which the alarm hasn't been raised

    // What the mode pays.
    ModeReward RewardOfMode{};            // for each kill, and for clearing the mode
    int BountyCash = 0, BountyEXP = 0;    // bounties of all players together; each player gets the whole sum

    // What the player did and has.
    int PerkBonusEXP = 0;
    int CollectedCashItems = 0;
    float RewardBoost = 0;      // share of the basic reward that is added; 0.2 is 20 %
    PerkEquipment Loadout{};    // of the perk that the player used
    int RichmanLevel = 0, MilitarySchoolLevel = 0;
    bool HasVeteran = false, HasKnowledgeBoost = false, IsTaskForceMember = false;

    // The players in the room.
    int OnlinePlayers = 0;    // including the local player; 0 in a single-player match
    int PrivilegedTacticians = 0;
};

/// The cash for the player, and the experience for the perk. The result screen shows the extra parts separately.
struct MatchRewards {
    int RewardCash = 0, ExtraCash = 0, RewardEXP = 0, ExtraEXP = 0;
};

/// Limits the facts of a multiplayer match to what is possible in this play time, because a manipulated master could send any numbers.
void LimitByPlayTime(MatchFacts& match, float seconds);

MatchRewards CalculateRewards(const MatchFacts& match);
}
