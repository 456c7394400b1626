#pragma once

#include "engine/room/room_info.h"
#include "game/frame/player_records.h"

namespace Korvane::Multiplayer {
// What `MultiplayerManager::CreatePlayerData` has published, read by the others. Nonsense reads as a beginner's things.

/// Who he says that he is to the game's makers: good for a badge, and for nothing else.
PlayerType RoleOf(const RoomPlayer& player);
PerkEquipment LoadoutOf(const RoomPlayer& player);
/// What he wears in the room: one of `GameSettings::PlayerColors`. Whoever hasn't chosen one gets another than those before
/// him who haven't either.
std::string ColorOf(const RoomPlayer& player);
/// That of the player at this machine: among friends the one above, else what he has chosen.
std::string OwnColor();
/// Of his "PrimaryWeapon" or "SecondaryWeapon", in the order in which they are listed for players.
std::vector<WeaponUpgrade> WeaponUpgradesOf(const RoomPlayer& player, const std::string& weapon);
/// His levels: of health, armour, resistance, critical hits and stamina.
std::vector<int> CharacterUpgradesOf(const RoomPlayer& player);
/// From "Physical" to "Survivalism", in the order of `SkillCategory`.
std::vector<int> SkillsOf(const RoomPlayer& player);
/// Those that the master must know, since he works out what they do.
std::vector<SkillData> SharedSkillsOf(const RoomPlayer& player);
}
