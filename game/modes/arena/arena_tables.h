#pragma once

#include "game/kinds/game_mode.h"
#include "game/modes/framework/design_records.h"

// What a designer says about the kill-count modes, in the tables of `content/modes/`.

namespace Korvane {
/// `arena_phases.csv`: the phases in their order, and what is dropped when one begins.
struct ArenaPhase : GameDifficultyPhase {
    std::vector<int> AmmoDrops;    // boxes of each flight, in a match of standard length
    int WeaponBoxes = 0;           // the same
    int SureAmmoBoxes = 0;         // in a match of any length

    static std::vector<ArenaPhase> Of(GameMode mode);
};

/// `special_units.csv`: those who come in the mode on the current difficulty, in the order in which the dice ask for them.
std::vector<PhaseSpecialUnitDesign> GetSpecialUnits(GameMode mode);
}
