#pragma once

#include "game/equipment/item_table.h"
#include "game/modes/framework/design_records.h"

namespace Korvane {
class HumanoidCharacterController;
class HumanoidFollowingCharacterController;
class HumanoidStationaryCharacterController;
class VehicleBase;
}

/// How the master spawns a unit: get the spawn data of a common unit, change what differs, and pass the data to the `Spawn` function for
/// this kind of unit. All numbers are final; use `Scaled` (`difficulty_factors.h`) to adapt basic values to the match.
namespace Korvane::Units {
inline constexpr float UsualMaxArmor = 100;

/// Returns the spawn data of a soldier with the usual attack distance, reaction time, color and gear.
/// The caller sets health, speed and weapon.
UnitSpawnData Soldier(UnitTeam team, Vec2 position);
/// Returns the spawn data of a kneeling soldier who never leaves `position`. `toughness` is both the health and the armor.
UnitSpawnData Gunner(UnitTeam team, Vec2 position, float toughness, float attackDistance);
/// Returns the spawn data of a vehicle or another unit with a built-in weapon.
/// The name of its pool consists of the team and `name`: "EnemyHMGV".
UnitSpawnData Vehicle(UnitTeam team, const std::string& name, Vec2 position, float health, float attackDistance, float speed = 0);
/// Returns the spawn data of a soldier who follows the master's player, at the player's speed. `toughness` is both the health and the
/// armor; `positionOffset` is the distance that the soldier keeps to the right of the player, in units.
UnitSpawnData Follower(Vec2 position, float toughness, float attackDistance, float positionOffset);
/// Returns the spawn data of an unarmed zombie of normal size. The caller sets health and speed.
UnitSpawnData Zombie(Vec2 position);
/// Returns the spawn data of a larger zombie. At Halloween it may be possessed, which makes it faster but not tougher.
UnitSpawnData GiantZombie(Vec2 position, float health, float speed);
/// At Halloween, makes an enemy possessed with a chance of 10 percent: it gets faster and, with `isTougherIfPossessed`, gains health and
/// armor. Must be called after health, armor and speed are set.
void MaybePossessAtHalloween(UnitSpawnData& unit, bool isTougherIfPossessed = true);

/// Spawns a soldier or a zombie that can walk. Stationary gunners and followers have functions of their own.
HumanoidCharacterController& SpawnHumanoid(const UnitSpawnData& unit);
HumanoidStationaryCharacterController& SpawnGunner(const UnitSpawnData& unit);
HumanoidFollowingCharacterController& SpawnFollower(const UnitSpawnData& unit);
VehicleBase& SpawnVehicle(const UnitSpawnData& unit);

/// Returns a random item of this kind, but none that belongs to Halloween or Christmas.
Equipment PickGear(ItemKind kind);
/// Returns the default hat of soldiers, which depends on the difficulty and the season.
Equipment GetSoldierHat();
/// Returns the default backpack of soldiers, which depends on the difficulty. Soldiers with a seasonal hat don't wear it.
Equipment GetSoldierPack();
}

namespace Korvane {
/// Adds 1 to `count` now and subtracts it when the unit dies. `owner` is the component that contains `count`.
void CountWhileAlive(int& count, BaseCharacterController& unit, const Component& owner);
}
