#pragma once

#include "engine/room/room_client.h"
#include "game/equipment/equipment.h"
#include "game/frame/game_settings.h"
#include "game/player/perk_type.h"

namespace Korvane {
/// What a player in the room has published of his perk.
struct PlayerPerk {
    PerkType Type = PerkType::Rifleman;
    int Level = 0;
    int Tier = 0;
    Equipment DedicatedEquipment = Equipment::None;

    /// Of the player with this number; a beginner's if he is gone or hasn't said.
    static PlayerPerk Of(int playerNumber);
    bool HasPrivilege(PerkType perk) const { return Type == perk && Level >= GameSettings::MaxPerkLevel && Tier >= GameSettings::MaxTierLevel; }
};
}
