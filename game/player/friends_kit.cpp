#include "game/player/friends_kit.h"

#include "engine/room/room_client.h"
#include "game/characters/player_perk.h"
#include "game/online/player_properties.h"

#include <algorithm>

namespace Korvane {
PlayerKit KitOf(int playerNumber)
{
    const auto& room = RoomClient::Main();
    if (playerNumber == room.LocalPlayer().Number)
        return PlayerKit::Own();
    PlayerKit kit;
    kit.Merits = PlayerKit::Own().Merits;    // the mode's word
    const auto player = room.FindPlayer(playerNumber);
    if (!player)
        return kit;
    kit.Perk = PlayerPerk::Of(playerNumber);
    kit.Loadout = Multiplayer::LoadoutOf(*player);
    if (kit.HasMerits())
        kit.Skills = Multiplayer::SharedSkillsOf(*player);
    return kit;
}

float MostOfAll(float (*bring)(const PlayerKit& kit))
{
    float most = 0;
    for (const RoomPlayer& player : RoomClient::Main().Players())
        most = std::max(most, bring(KitOf(player.Number)));
    return most;
}
}
