#pragma once

#include "game/frame/perk_data.h"
#include "game/kinds/equipment.h"

#include <vector>

namespace Korvane {
/// The perk of a player in the room, as the player has published it.
struct PlayerPerk : PerkData {
    Equipment DedicatedEquipment{};

    /// Returns the perk of the player with this number, or a rifleman of level 0 if the player has left or hasn't published one.
    static PlayerPerk Of(int playerNumber);
    /// Returns the perks of all players in the room. Some perks help the whole team, for example by `PerkStat::TeamHealth`.
    static std::vector<PlayerPerk> OfTeam();
};
}
