#include "game/modes/framework/field_units.h"

#include "game/ai/vehicle_base.h"
#include "game/frame/by_difficulty.h"
#include "game/frame/game_settings.h"
#include "game/kinds/items.h"
#include "game/modes/framework/difficulty_factors.h"

namespace Korvane {
namespace {
using enum Equipment;

constexpr float RegularToughness = 100, RegularSpeed = 0.3f;
constexpr float MGRange = GameSettings::AIMGAttackDistance, ATRange = GameSettings::AIATAttackDistance;

// In the order of `FieldUnit`.
constexpr FieldUnitDesign Designs[] = {
    {1000, 0, MGRange, {GotScoreType::KilledMGGunner, 25, 2.5f, 5}},
    {750, 0, ATRange, {GotScoreType::KilledATGunner, 50, 5, 10}},
    {1000, 0, MGRange, {GotScoreType::KilledFlameThrower, 25, 2.5f, 5}},
    {750, 0, MGRange, {GotScoreType::KilledGrenadier, 50, 5, 5}},
    {2500, 0.2f, 10, {GotScoreType::KilledHMGV, 100, 10, 20}},
    {4000, 0.2f, 13, {GotScoreType::KilledIFV, 200, 20, 40}},
    {7500, 0.2f, 17, {GotScoreType::KilledMBT, 400, 30, 60}},
    {5000, 0, GameSettings::AIBunkerAttackDistance, {GotScoreType::DestroyedBunker, 100, 30, 60}},
    {1000, 0.3f, 15, {GotScoreType::Destruction, 0, 0, 0}},    // only the players have it
    {1500, 0.35f, 0, {GotScoreType::KilledGiant, 15, 2.5f, 5}},
};
static_assert(std::size(Designs) == FieldUnitCount);

// From `Easy` to `HellsHighway`.
constexpr Equipment Rockets[] = {Weapon_M72, Weapon_M72, Weapon_RPG7, Weapon_AT4, Weapon_AT4, Weapon_AT4, Weapon_M202};
constexpr Equipment Flames[] = {Weapon_XM17FlameSideArm, Weapon_XM17FlameSideArm, Weapon_FA1Flamer,    Weapon_XM3Flamethrower,
                                Weapon_XM3Flamethrower,  Weapon_XM1FlameUnit,     Weapon_Flammenwerfer};
constexpr Equipment Grenades[] = {Weapon_M79, Weapon_M79, Weapon_ChinaLake, Weapon_M32, Weapon_M32, Weapon_M32, Weapon_RG6};
}

namespace FieldUnits {
const FieldUnitDesign& DesignOf(FieldUnit unit) { return Designs[static_cast<size_t>(unit)]; }

std::optional<FieldUnit> GunnerOf(UnitType type)
{
    switch (type) {
    case UnitType::StationaryMG: return FieldUnit::MGGunner;
    case UnitType::StationaryAT: return FieldUnit::ATGunner;
    case UnitType::StationaryFlameThrower: return FieldUnit::FlameThrowerGunner;
    case UnitType::StationaryGrenade: return FieldUnit::Grenadier;
    case UnitType::DefaultUnit: return std::nullopt;
    default: throw Error("Invalid Unit Type: " + EnumName(type));
    }
}

UnitSpawnData DescribeGunner(UnitTeam team, FieldUnit gunner, Vec2 place)
{
    const auto& design = DesignOf(gunner);
    return Units::Gunner(team, place, Scaled::BossToughness(design.Health), Scaled::AttackDistance(design.AttackDistance));
}

void EquipGunner(UnitSpawnData& unit, FieldUnit gunner, Equipment machineGun, Equipment hat)
{
    switch (gunner) {
    case FieldUnit::FlameThrowerGunner:
        unit.Weapon = ByDifficulty(Flames);
        unit.Wear(hat, Back_FlamethrowerCanister);
        break;
    case FieldUnit::Grenadier:
        unit.Weapon = ByDifficulty(Grenades);
        unit.Wear(hat, Back_GrenadeBelt);
        break;
    default: unit.Weapon = gunner == FieldUnit::MGGunner ? machineGun : ByDifficulty(Rockets); unit.Wear(hat, Back_MilitaryBackpack);
    }
    unit.Gadgets = gunner == FieldUnit::MGGunner ? GadgetChoice::Random : GadgetChoice::RandomUnseen;
}

HumanoidCharacterController& SpawnRegular(UnitTeam team, Vec2 place, Equipment weapon, Equipment hat)
{
    auto unit = Units::Usual(team, place);
    unit.Health = unit.Armor = Scaled::Toughness(RegularToughness);
    unit.MoveSpeed = Scaled::Speed(RegularSpeed);
    unit.Weapon = weapon;
    unit.Wear(hat, Back_MilitaryBackpack);
    unit.HurriesFromAfar = true;
    Units::MaybePossess(unit);
    return Units::SpawnSoldier(unit);
}

VehicleBase& SpawnVehicle(UnitTeam team, FieldUnit vehicle, Vec2 place, float endurance)
{
    const auto& design = DesignOf(vehicle);
    return Units::SpawnVehicle(Units::Vehicle(team, EnumName(vehicle), place, Scaled::BossToughness(design.Health * endurance),
                                              Scaled::AttackDistance(design.AttackDistance), Scaled::VehicleSpeed(design.MoveSpeed)));
}
}
}
