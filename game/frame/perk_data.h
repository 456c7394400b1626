#pragma once

#include "engine/storage/record.h"
#include "game/frame/game_settings.h"
#include "game/kinds/perk_type.h"

#include <vector>

namespace Korvane {
/// A level that a perk has just reached.
struct PerkLevelUp {
    int Level;
    int RequiredEXP;    // what it took
    int Cash;           // what it is worth
};

/// How far a player has come with one perk. The profile holds one for each.
struct PerkData {
    PerkType perkType = PerkType::Gunslinger;
    int level = 0;
    int exp = 0;
    int tier = 0;

    static constexpr auto Fields = FieldTable(Field{"perkType", &PerkData::perkType}, Field{"level", &PerkData::level},
                                              Field{"exp", &PerkData::exp}, Field{"tier", &PerkData::tier});

    /// Adds experience. What is enough for a level becomes one; these are returned.
    std::vector<PerkLevelUp> Gain(int experience);

    /// The strongest form of the perk's features.
    bool HasPrivilege() const { return level >= GameSettings::MaxPerkLevel && tier >= GameSettings::MaxTierLevel; }
};
}
