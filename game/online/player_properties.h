#pragma once

#include "engine/room/room_info.h"
#include "game/frame/player_records.h"

namespace Korvane::Multiplayer {
// These functions read the properties that a player's machine has published with `MultiplayerManager::CreatePlayerData`. Instead of missing
// and invalid values, they return those of a new player.

/// Returns the type that the player's program has published. Only badges may depend on it, because a hostile program can publish any type.
PlayerType ClaimedTypeOf(const RoomPlayer& player);
PerkEquipment LoadoutOf(const RoomPlayer& player);
/// Returns the color of the player's soldier in the room, from `GameSettings::PlayerColors`.
std::string ColorOf(const RoomPlayer& player);
/// Picks a color that nobody else in the room has. A local player who hasn't chosen a color wears it. Called when the player has joined a
/// room, and if `MustLeaveColor` returns true.
void PickColorInRoom();
/// Whether the local player has to pick another color, because somebody else has the same. This happens if both have joined at the same
/// moment, or if the other one has chosen that color.
bool MustLeaveColor();
/// Returns the color of the local player's soldier: in a room on a server, the result of `ColorOf`; otherwise the color in the profile.
std::string OwnColor();
/// Returns the upgrades of the weapon in `slot`, which is "PrimaryWeapon" or "SecondaryWeapon", in the order of `WeaponUpgradeTypes`.
std::vector<WeaponUpgrade> WeaponUpgradesOf(const RoomPlayer& player, const std::string& slot);
/// Returns the levels of the upgrades for health, armor, resistance, critical hits and stamina, in this order.
std::vector<int> CharacterUpgradeLevelsOf(const RoomPlayer& player);
/// Returns the sum of the skill levels in each category, in the order of `SkillCategory`.
std::vector<int> SkillLevelsOf(const RoomPlayer& player);
/// Returns the levels of the skills whose effects the master calculates for all players.
std::vector<SkillData> SharedSkillsOf(const RoomPlayer& player);
}
