#pragma once

#include "game/kinds/game_mode.h"
#include "game/modes/framework/design_records.h"

// Reads the tables of the arena modes in `content/modes/`.

namespace Korvane {
/// The enemies of one phase, and the supply boxes that are dropped when it begins: a row of `arena_phases.csv`.
struct ArenaPhase : GameDifficultyPhase {
    /// One number for each supply helicopter: the ammo boxes that it drops for each player in a match of standard length.
    std::vector<int> AmmoDrops;
    int WeaponBoxes = 0;      // for all players together, in a match of standard length
    int SureAmmoBoxes = 0;    // added to the boxes of the first helicopter, no matter how long the match is

    /// Returns all phases of a mode in their order.
    static std::vector<ArenaPhase> AllOf(GameMode mode);
};

/// Returns the special units of a mode for the current difficulty: rows of `special_units.csv`.
std::vector<PhaseSpecialUnitDesign> GetSpecialUnits(GameMode mode);
}
