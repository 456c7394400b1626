#pragma once

#include "engine/storage/record.h"
#include "game/frame/game_settings.h"
#include "game/kinds/perk_type.h"

#include <vector>

namespace Korvane {
/// A level that a perk has just reached.
struct PerkLevelUp {
    int Level;
    int RequiredEXP;    // the EXP that the level-up has used
    int Cash;           // the reward for the level
};

/// The player's progress with one perk.
struct PerkData {
    PerkType perkType = PerkType::Gunslinger;
    int level = 0;
    int exp = 0;
    int tier = 0;

    static constexpr auto Fields = FieldTable(Field{"perkType", &PerkData::perkType}, Field{"level", &PerkData::level},
                                              Field{"exp", &PerkData::exp}, Field{"tier", &PerkData::tier});

    /// Adds EXP and raises the level as often as the EXP is enough. Returns the reached levels.
    std::vector<PerkLevelUp> AddEXP(int experience);

    /// Whether the player has the perk's privilege, an additional ability at the highest level and tier.
    bool HasPrivilege() const { return level >= GameSettings::MaxPerkLevel && tier >= GameSettings::MaxTierLevel; }
};
}
