#include "game/characters/player_perk.h"

#include "engine/room/room_client.h"
#include "game/online/properties.h"

#include <algorithm>

namespace Korvane {
using Multiplayer::ReadProperty;

/// Reads the perk that a player has published. Missing values give a rifleman of level 0.
static PlayerPerk ReadPerk(const PropertyTable& properties)
{
    PlayerPerk perk;
    perk.perkType = ReadProperty(properties, "PerkType", PerkType::Rifleman);
    const int publishedLevel = ReadProperty<uint8_t>(properties, "PerkLevel");    // another player's machine could publish any
    perk.level = std::min(publishedLevel, GameSettings::MaxPerkLevel);
    perk.tier = ReadProperty<uint8_t>(properties, "PerkTier");
    perk.DedicatedEquipment = ReadProperty<Equipment>(properties, "DedicatedEquipment");
    return perk;
}

PlayerPerk PlayerPerk::Of(int playerNumber)
{
    const auto player = RoomClient::Main().FindPlayer(playerNumber);
    return ReadPerk(player ? player->Properties : PropertyTable());
}

std::vector<PlayerPerk> PlayerPerk::OfTeam()
{
    std::vector<PlayerPerk> perks;
    for (const RoomPlayer& player : RoomClient::Main().Players())
        perks.push_back(ReadPerk(player.Properties));
    return perks;
}
}
