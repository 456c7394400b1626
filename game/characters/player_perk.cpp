#include "game/characters/player_perk.h"

#include "game/online/properties.h"

namespace Korvane {
using Multiplayer::ReadProperty;

PlayerPerk PlayerPerk::Of(int playerNumber)
{
    PlayerPerk perk;
    const auto player = RoomClient::Main().FindPlayer(playerNumber);
    if (!player)
        return perk;
    perk.Type = ReadProperty(player->Properties, "PerkType", perk.Type);
    perk.Level = ReadProperty<uint8_t>(player->Properties, "PerkLevel");
    perk.Tier = ReadProperty<uint8_t>(player->Properties, "PerkTier");
    perk.DedicatedEquipment = ReadProperty<Equipment>(player->Properties, "DedicatedEquipment");
    return perk;
}
}
