#pragma once

#include "engine/room/room_info.h"
#include "game/frame/player_records.h"

namespace Korvane::Multiplayer {
// What `MultiplayerManager::CreatePlayerData` has published, read by the others. Nonsense reads as a beginner's things.

PerkEquipment LoadoutOf(const RoomPlayer& player);
/// One of `GameSettings::PlayerColors`, or the default one.
std::string ColorOf(const RoomPlayer& player);
/// Of his "PrimaryWeapon" or "SecondaryWeapon", in the order in which they are listed for players.
std::vector<WeaponUpgrade> WeaponUpgradesOf(const RoomPlayer& player, const std::string& weapon);
}
