#pragma once

#include "engine/storage/record.h"
#include "game/frame/game_settings.h"
#include "game/kinds/perk_type.h"

namespace Korvane {
/// How far a player has come with one perk. The profile holds one for each.
struct PerkData {
    PerkType perkType = PerkType::Gunslinger;
    int level = 0;
    int exp = 0;
    int tier = 0;

    static constexpr auto Fields = std::tuple{Field{"perkType", &PerkData::perkType}, Field{"level", &PerkData::level},
                                              Field{"exp", &PerkData::exp}, Field{"tier", &PerkData::tier}};

    /// The strongest form of the perk's features.
    bool HasPrivilege() const { return level >= GameSettings::MaxPerkLevel && tier >= GameSettings::MaxTierLevel; }
};
}
