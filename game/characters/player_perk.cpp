#include "game/characters/player_perk.h"

namespace Korvane {
PlayerPerk PlayerPerk::Of(int playerNumber)
{
    PlayerPerk perk;
    const auto player = RoomClient::Main().FindPlayer(playerNumber);
    if (!player)
        return perk;
    const auto& properties = player->Properties;
    const auto read = [&](const char* key, auto& into) {
        using Stored = StoredAs<decltype(into)>;
        const auto value = properties.find(key);
        if (const auto* known = value == properties.end() ? nullptr : value->second.template If<Stored>())
            into = static_cast<std::remove_cvref_t<decltype(into)>>(*known);
    };
    uint8_t level = 0, tier = 0;
    read("PerkType", perk.Type);
    read("PerkLevel", level);
    read("PerkTier", tier);
    read("DedicatedEquipment", perk.DedicatedEquipment);
    perk.Level = level;
    perk.Tier = tier;
    return perk;
}
}
