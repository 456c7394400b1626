#pragma once

#include "game/kinds/game_mode.h"
#include "game/modes/framework/design_records.h"

// What a designer says about the kill-count modes, in the tables of `content/modes/`.

namespace Korvane {
/// `arena_modes.csv`: how a mode pays, and how it differs from the others beyond its phases and units.
struct ArenaRules {
    int ClearCash = 0, ClearEXP = 0;
    float KillCash = 0, KillEXP = 0;
    bool WaitsForLastDeath = false;    // the next phase comes, announced, when the last one is beaten
    bool OnlySpecialUnits = false;
    bool EnemiesLeaveWeapons = true;    // to a player who is alone
    int AmmoBoxFactor = 1;
    bool KeepsPace = false;    // a faster match lets more come at once, not sooner

    static ArenaRules Of(GameMode mode);
};

/// `arena_phases.csv`: the phases in their order, and what is dropped when one begins.
struct ArenaPhase : GameDifficultyPhase {
    std::vector<int> AmmoDrops;    // boxes of each flight, in a match of standard length
    int WeaponBoxes = 0;           // the same
    int SureAmmoBoxes = 0;                 // in a match of any length

    static std::vector<ArenaPhase> Of(GameMode mode);
};

/// `special_units.csv`: those who come in the mode on the current difficulty, in the order in which the dice ask for them.
std::vector<PhaseSpecialUnitDesign> GetSpecialUnits(GameMode mode);
}
