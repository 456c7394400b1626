#pragma once

#include "game/modes/framework/bounty.h"
#include "game/modes/framework/unit_spawning.h"
#include "game/scenery/spawn_point.h"

namespace Korvane {
/// Who is worth more than a plain soldier in the large battles.
enum class FieldUnit : uint8_t { MGGunner, ATGunner, FlameThrowerGunner, Grenadier, HMGV, IFV, MBT, Bunker, LightGunship, GiantZombie };
inline constexpr size_t FieldUnitCount = 10;

/// What he is by design.
struct FieldUnitDesign {
    float Health;    // and armour, of gunners
    float MoveSpeed;
    float AttackDistance;    // units
    Bounty Brings;           // beside what each kill does
};

namespace FieldUnits {
const FieldUnitDesign& DesignOf(FieldUnit unit);
/// None for an ordinary soldier. Another type is an error.
std::optional<FieldUnit> GunnerOf(UnitType type);
inline bool IsGunner(FieldUnit unit) { return unit <= FieldUnit::Grenadier; }

/// One who holds his place, but for what he carries and wears.
UnitSpawnData DescribeGunner(UnitTeam team, FieldUnit gunner, Vec2 place);
/// By the difficulty, but for the machine gun and the hat.
void EquipGunner(UnitSpawnData& unit, FieldUnit gunner, Equipment machineGun, Equipment hat);
/// One of a great army: as tough as all others of it.
HumanoidCharacterController& SpawnRegular(UnitTeam team, Vec2 place, Equipment weapon, Equipment hat);
/// With more health than designed, if his side has earned it.
VehicleBase& SpawnVehicle(UnitTeam team, FieldUnit vehicle, Vec2 place, float endurance = 1);
}
}
