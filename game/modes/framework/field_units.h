#pragma once

#include "game/modes/framework/bounty.h"
#include "game/modes/framework/unit_spawning.h"
#include "game/scenery/spawn_point.h"

namespace Korvane {
/// The units of large battles that are stronger than ordinary soldiers. The names of vehicles are parts of their pools' names.
enum class FieldUnit : uint8_t { MGGunner, ATGunner, FlameThrowerGunner, Grenadier, HMGV, IFV, MBT, Bunker, LightGunship, GiantZombie };
inline constexpr size_t FieldUnitCount = 10;

/// Basic values of a unit, before `Scaled` adapts them to the match.
struct FieldUnitDesign {
    float Health;            // gunners also have this much armor
    float MoveSpeed;         // 1 is 10 units a second
    float AttackDistance;    // units
    Bounty KillBounty;       // on top of the one for an ordinary kill
};

namespace FieldUnits {
const FieldUnitDesign& DesignOf(FieldUnit unit);
/// Returns the gunner who appears at spawn points of this type, or null if ordinary soldiers appear there. Throws for
/// `StationaryDefault`.
std::optional<FieldUnit> GunnerOf(UnitType type);
inline bool IsGunner(FieldUnit unit) { return unit <= FieldUnit::Grenadier; }

/// Returns the spawn data of a gunner who never leaves `position`. The caller adds the weapon and the gear, for example with `EquipGunner`.
UnitSpawnData DescribeGunner(UnitTeam team, FieldUnit gunner, Vec2 position);
struct GunnerEquipment {
    Equipment MGGunnerWeapon;    // the weapons of all other gunners depend on the difficulty
    Equipment Hat;
};
void EquipGunner(UnitSpawnData& unit, FieldUnit gunner, const GunnerEquipment& equipment);
/// Spawns an ordinary soldier. Health, armor and speed are the same for both teams, and are adapted to the match by `Scaled`.
HumanoidCharacterController& SpawnSoldier(UnitTeam team, Vec2 position, Equipment weapon, Equipment hat);
/// `healthFactor` multiplies the designed health.
VehicleBase& SpawnVehicle(UnitTeam team, FieldUnit vehicle, Vec2 position, float healthFactor = 1);
}
}
