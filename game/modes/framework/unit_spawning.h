#pragma once

#include "game/equipment/item_table.h"
#include "game/modes/framework/design_records.h"

namespace Korvane {
class HumanoidCharacterController;
class HumanoidFollowingCharacterController;
class HumanoidStationaryCharacterController;
class VehicleBase;
}

/// How modes put units into the field, on the master: begin with a usual unit, change what differs, and spawn it. All
/// numbers are those that are really met; what the match's difficulty makes of a design's value, `Scaled` tells.
namespace Korvane::Units {
/// As far as he sees and as quick as all soldiers of this match, in the colour of his side, in what they wear on this
/// difficulty.
UnitSpawnData Usual(UnitTeam team, Vec2 position);
/// Somebody who kneels and holds his place, with as much armour as health.
UnitSpawnData Gunner(UnitTeam team, Vec2 position, float toughness, float attackDistance);
/// Whatever has its weapon built in. Its pool has the name of its side and its own: "EnemyHMGV".
UnitSpawnData Vehicle(UnitTeam team, const std::string& name, Vec2 position, float health, float attackDistance, float speed = 0);
/// Somebody who stays with the player at this machine, and runs as fast. He has as much armour as health.
UnitSpawnData Follower(Vec2 position, float toughness, float attackDistance, float positionOffset);
/// One of the dead: bare hands, and nothing to wear.
UnitSpawnData Zombie(Vec2 position);
/// At Halloween some are faster, but none is tougher.
UnitSpawnData GiantZombie(Vec2 position, float health, float speed);
/// At Halloween one enemy in ten is possessed: faster, and as a rule tougher. Comes after his health, armour and speed.
void MaybePossess(UnitSpawnData& unit, bool growsTougher = true);

/// Somebody who walks: a soldier, or a zombie.
HumanoidCharacterController& SpawnSoldier(const UnitSpawnData& unit);
HumanoidStationaryCharacterController& SpawnGunner(const UnitSpawnData& unit);
HumanoidFollowingCharacterController& SpawnFollower(const UnitSpawnData& unit);
VehicleBase& SpawnVehicle(const UnitSpawnData& unit);

/// Anything of a kind, as those wear who are dressed like players.
Equipment PickGear(ItemKind kind);
/// What an ordinary soldier wears on this difficulty, and at Christmas.
Equipment GetSoldierHat();
Equipment GetSoldierPack();
}

namespace Korvane {
/// One more, until he dies.
void CountWhileAlive(int& count, BaseCharacterController& unit, const Component& owner);
}
