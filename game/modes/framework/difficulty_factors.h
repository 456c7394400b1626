#pragma once

/// A mode designs its units for `Hard`; these make of a value of the design what this match's difficulty asks for.
namespace Korvane::Scaled {
/// Of health and armour. Friends in the room make all units tougher, and bosses most of all.
float Toughness(float value);
float BossToughness(float value);
float SoloToughness(float value);    // of one player's match, however many play
float Speed(float value);
float VehicleSpeed(float value);
float AttackDistance(float value);
float PredelayTime(float value);    // until he fires
float ZombiePredelayTime(float value);
int SpawnCount(int count);    // also by the match's length
int MaxSpawnCount(int count);
float RespawnTime(float value);
int SpecialUnitChance();    // percent
}
