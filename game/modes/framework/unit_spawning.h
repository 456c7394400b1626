#pragma once

#include "game/equipment/item_table.h"
#include "game/modes/framework/design_records.h"

class HumanoidCharacterController;
class HumanoidStationaryCharacterController;
class VehicleBase;

/// How modes put units into the field, on the master: begin with a usual unit, change what differs, and spawn it. All
/// numbers are those that are really met; what the match's difficulty makes of a design's value, `Scaled` tells.
namespace Korvane::Units {
/// As far as he sees and as quick as all soldiers of this match, in the colour of his side, in what they wear on this
/// difficulty.
UnitSpawnData Usual(UnitTeam team, Vec2 position);
/// One of the dead: bare hands, and nothing to wear.
UnitSpawnData Zombie(Vec2 position);
/// At Halloween one enemy in ten is possessed: faster, and as a rule tougher. Comes after his health, armour and speed.
void MaybePossess(UnitSpawnData& unit, bool growsTougher = true);

/// Somebody who walks: a soldier, or a zombie.
HumanoidCharacterController& SpawnSoldier(const UnitSpawnData& unit);
/// Somebody who kneels and holds his place.
HumanoidStationaryCharacterController& SpawnGunner(const UnitSpawnData& unit);
/// Whatever has its weapon built in. It needs `UnitName`.
VehicleBase& SpawnVehicle(const UnitSpawnData& unit);

/// Anything of a kind, as those wear who are dressed like players.
Equipment PickGear(ItemKind kind);
/// What an ordinary soldier wears on this difficulty, and at Christmas.
Equipment GetSoldierHat();
Equipment GetSoldierPack();
}

namespace Korvane {
/// Calls once when this life ends, as long as the listener lives.
void WhenDead(BaseCharacterController& unit, const Component& listener, std::function<void()> call);
/// One more, until he dies.
void CountWhileAlive(int& count, BaseCharacterController& unit, const Component& owner);
}
