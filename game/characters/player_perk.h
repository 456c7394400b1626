#pragma once

#include "game/frame/perk_data.h"
#include "game/kinds/equipment.h"

#include <vector>

namespace Korvane {
/// What a player in the room has published of his perk.
struct PlayerPerk : PerkData {
    Equipment DedicatedEquipment{};

    /// Of the player with this number; a beginner's if he is gone or hasn't said.
    static PlayerPerk Of(int playerNumber);
    /// Those of everybody in the room: some perks help the whole team (`PerkStat::TeamHealth` and its like).
    static std::vector<PlayerPerk> OfTeam();
};
}
