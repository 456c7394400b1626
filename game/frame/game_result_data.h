#pragma once

#include "game/kinds/difficulty.h"
#include "game/kinds/game_mode.h"
#include "game/kinds/perk_type.h"

#include <vector>

namespace Korvane {
enum class Content : uint8_t;

/// How the last match ended, for the result scene.
struct GameResultData {
    Korvane::GameMode GameMode{};
    Korvane::Difficulty Difficulty = Difficulty::Normal;
    int Kills = 0;
    int Carnages = 0;    // enemies that explosions have torn apart
    // `Extra...` are bonuses, which the player gets on top of `Reward...`.
    int RewardCash = 0, ExtraCash = 0, RewardEXP = 0, ExtraEXP = 0;
    /// The perk that was played, with its values before the match. The result scene animates how they rise from there.
    Korvane::PerkType PerkType = PerkType::Gunslinger;
    int PerkLevel = 0, PerkEXP = 0, PerkTier = 0;
    float PlayTime = 0;                      // seconds
    std::vector<Content> UnlockedContent;    // in the order in which the result scene shows them
    bool IsCleared = false;
};
}
