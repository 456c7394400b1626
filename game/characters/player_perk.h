#pragma once

#include "engine/room/room_client.h"
#include "game/frame/game_settings.h"
#include "game/kinds/equipment.h"
#include "game/kinds/perk_type.h"

namespace Korvane {
/// What a player in the room has published of his perk.
struct PlayerPerk {
    PerkType Type = PerkType::Rifleman;
    int Level = 0;
    int Tier = 0;
    Equipment DedicatedEquipment{};

    /// Of the player with this number; a beginner's if he is gone or hasn't said.
    static PlayerPerk Of(int playerNumber);
    /// Tacticians help everybody in the room, themselves included. `use` gets the level of each.
    template <class Use>
    static void ForEachTactician(Use use)
    {
        for (const RoomPlayer& player : RoomClient::Main().Players()) {
            const auto perk = Of(player.Number);
            if (perk.Type == PerkType::Tactician)
                use(static_cast<float>(perk.Level));
        }
    }
    bool HasPrivilege(PerkType perk) const { return Type == perk && Level >= GameSettings::MaxPerkLevel && Tier >= GameSettings::MaxTierLevel; }
};
}
