#include "game/player/room_kits.h"

#include "engine/room/room_client.h"
#include "game/characters/player_perk.h"
#include "game/online/player_properties.h"

#include <algorithm>

namespace Korvane {
/// Returns the kit of this player. For other players, it contains only what their machines publish.
PlayerKit KitOf(int playerNumber)
{
    const auto& room = RoomClient::Main();
    if (playerNumber == room.LocalPlayer().Number)
        return PlayerKit::OfLocalPlayer();
    PlayerKit kit;
    kit.ProfileBonuses = PlayerKit::OfLocalPlayer().ProfileBonuses;    // a rule of the match, the same for all players
    const auto player = room.FindPlayer(playerNumber);
    if (!player)
        return kit;
    kit.Perk = PlayerPerk::Of(playerNumber);
    kit.Loadout = Multiplayer::LoadoutOf(*player);
    if (kit.AreProfileBonusesCounted())
        kit.Skills = Multiplayer::SharedSkillsOf(*player);
    return kit;
}

float MaxOfAllPlayers(float (*valueOf)(const PlayerKit& kit))
{
    float highest = 0;
    for (const RoomPlayer& player : RoomClient::Main().Players())
        highest = std::max(highest, valueOf(KitOf(player.Number)));
    return highest;
}
}
