#pragma once

#include "engine/room/room_info.h"
#include "game/frame/player_records.h"

namespace Korvane::Multiplayer {
// These read what `MultiplayerManager::CreatePlayerData` has published on a player's machine. Missing and invalid values read as those
// of a new player.

/// Only for badges: a player's program can claim any type.
PlayerType ClaimedTypeOf(const RoomPlayer& player);
PerkEquipment LoadoutOf(const RoomPlayer& player);
/// The colour of the player's soldier in the room, one of `GameSettings::PlayerColors`. Players who haven't chosen one get different
/// colours.
std::string ColorOf(const RoomPlayer& player);
/// The colour of the player at this machine: in a room on a server that of `ColorOf`, otherwise that of the profile.
std::string OwnColor();
/// `slot` is "PrimaryWeapon" or "SecondaryWeapon". In the order of `WeaponUpgradeTypes`.
std::vector<WeaponUpgrade> WeaponUpgradesOf(const RoomPlayer& player, const std::string& slot);
/// The levels of health, armour, resistance, critical hits and stamina, in this order.
std::vector<int> CharacterUpgradeLevelsOf(const RoomPlayer& player);
/// The sum of the skill levels in each category, in the order of `SkillCategory`.
std::vector<int> SkillLevelsOf(const RoomPlayer& player);
/// The skills whose effects the master works out for all players.
std::vector<SkillData> SharedSkillsOf(const RoomPlayer& player);
}
