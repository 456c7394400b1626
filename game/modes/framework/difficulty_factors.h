#pragma once

/// Functions that adapt the basic values of units to the match. Those with an argument multiply it by a factor for the difficulty.
namespace Korvane::Scaled {
/// For the health and armor of ordinary units. The more players are in the room, the higher the result.
float TeamToughness(float value);
/// `SoloToughness`, multiplied by the number of players. For strong units, such as bosses and vehicles.
float ToughnessTimesPlayers(float value);
/// For health and armor that don't depend on the number of players.
float SoloToughness(float value);
float Speed(float value);
float VehicleSpeed(float value);
float AttackDistance(float value);
/// For the time that a soldier needs until the first shot.
float PredelayTime(float value);
/// For the time that a zombie needs until the first blow.
float ZombiePredelayTime(float value);
/// For the number of enemies in a match or phase. Depends on the length of the match, too.
int SpawnCount(int count);
/// For the maximum number of enemies alive at once.
int MaxSpawnCount(int count);
/// For the time between two enemies, or groups of enemies, that are spawned.
float RespawnTime(float value);
/// Returns the chance that an enemy is a special unit, in percent.
int SpecialUnitChance();
}
