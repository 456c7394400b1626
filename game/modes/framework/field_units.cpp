#include "game/modes/framework/field_units.h"

#include "game/ai/vehicle_base.h"
#include "game/frame/by_difficulty.h"
#include "game/frame/game_settings.h"
#include "game/kinds/items.h"
#include "game/modes/framework/difficulty_factors.h"

namespace Korvane {
namespace {
using enum Equipment;

constexpr float SoldierToughness = 100, SoldierSpeed = 0.3f;
constexpr float MGRange = GameSettings::AIMGAttackDistance, ATRange = GameSettings::AIATAttackDistance;

// In the order of `FieldUnit`. Each row: health, speed, attack distance, and the kill bounty with its score, cash and EXP.
constexpr FieldUnitDesign Designs[] = {
    {1000, 0, MGRange, {GotScoreType::KilledMGGunner, 25, 2.5f, 5}},
    {750, 0, ATRange, {GotScoreType::KilledATGunner, 50, 5, 10}},
    {1000, 0, MGRange, {GotScoreType::KilledFlameThrower, 25, 2.5f, 5}},
    {750, 0, MGRange, {GotScoreType::KilledGrenadier, 50, 5, 5}},
    {2500, 0.2f, 10, {GotScoreType::KilledHMGV, 100, 10, 20}},
    {4000, 0.2f, 13, {GotScoreType::KilledIFV, 200, 20, 40}},
    {7500, 0.2f, 17, {GotScoreType::KilledMBT, 400, 30, 60}},
    {5000, 0, GameSettings::AIBunkerAttackDistance, {GotScoreType::DestroyedBunker, 100, 30, 60}},
    {1000, 0.3f, 15, {GotScoreType::Destruction, 0, 0, 0}},    // `LightGunship`: never an enemy, so this bounty is never paid
    {1500, 0.35f, 0, {GotScoreType::KilledGiant, 15, 2.5f, 5}},
};
static_assert(std::size(Designs) == FieldUnitCount);

// One weapon for each difficulty, from `Easy` to `HellsHighway`.
constexpr Equipment RocketLaunchers[] = {Weapon_M72, Weapon_M72, Weapon_RPG7, Weapon_AT4, Weapon_AT4, Weapon_AT4, Weapon_M202};
constexpr Equipment FlameThrowers[] = {Weapon_XM17FlameSideArm, Weapon_XM17FlameSideArm, Weapon_FA1Flamer,    Weapon_XM3Flamethrower,
                                       Weapon_XM3Flamethrower,  Weapon_XM1FlameUnit,     Weapon_Flammenwerfer};
constexpr Equipment GrenadeLaunchers[] = {Weapon_M79, Weapon_M79, Weapon_ChinaLake, Weapon_M32, Weapon_M32, Weapon_M32, Weapon_RG6};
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
    case UnitType::DefaultUnit: return std::nullopt;    // an ordinary soldier
    default: throw Error("Invalid Unit Type: " + EnumName(type));
    }
}

UnitSpawnData DescribeGunner(UnitTeam team, FieldUnit gunner, Vec2 position)
{
    const auto& design = DesignOf(gunner);
    return Units::Gunner(team, position, Scaled::ToughnessTimesPlayers(design.Health), Scaled::AttackDistance(design.AttackDistance));
}

void EquipGunner(UnitSpawnData& unit, FieldUnit gunner, const GunnerEquipment& equipment)
{
    Equipment pack = Back_MilitaryBackpack;
    if (gunner == FieldUnit::MGGunner) {
        unit.Weapon = equipment.MGGunnerWeapon;
    } else if (gunner == FieldUnit::FlameThrowerGunner) {
        unit.Weapon = ByDifficulty(FlameThrowers);
        pack = Back_FlamethrowerCanister;
    } else if (gunner == FieldUnit::Grenadier) {
        unit.Weapon = ByDifficulty(GrenadeLaunchers);
        pack = Back_GrenadeBelt;
    } else {    // `FieldUnit::ATGunner`
        unit.Weapon = ByDifficulty(RocketLaunchers);
    }
    unit.SetGear(equipment.Hat, pack);
    // The random attachments of launchers and flamethrowers are only sights and fuel tanks, which other machines needn't know.
    unit.RandomAttachments = gunner == FieldUnit::MGGunner ? AttachmentChoice::Random : AttachmentChoice::RandomButUnsent;
}

HumanoidCharacterController& SpawnSoldier(UnitTeam team, Vec2 position, Equipment weapon, Equipment hat)
{
    auto unit = Units::Soldier(team, position);
    unit.Health = unit.Armor = Scaled::TeamToughness(SoldierToughness);
    unit.MoveSpeed = Scaled::Speed(SoldierSpeed);
    unit.Weapon = weapon;
    unit.SetGear(hat, Back_MilitaryBackpack);
    unit.RunsToFarTargets = true;
    Units::MaybePossessAtHalloween(unit);
    return Units::SpawnHumanoid(unit);
}

VehicleBase& SpawnVehicle(UnitTeam team, FieldUnit vehicle, Vec2 position, float healthFactor)
{
    const auto& design = DesignOf(vehicle);
    const float health = Scaled::ToughnessTimesPlayers(design.Health * healthFactor);
    const float attackDistance = Scaled::AttackDistance(design.AttackDistance);
    const float speed = Scaled::VehicleSpeed(design.MoveSpeed);
    return Units::SpawnVehicle(Units::Vehicle(team, EnumName(vehicle), position, health, attackDistance, speed));
}
}
}
