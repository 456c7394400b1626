#include "game/modes/capture/field_units.h"

#include "game/ai/vehicle_base.h"
#include "game/battle/in_game_ui_manager.h"
#include "game/frame/game_settings.h"
#include "game/frame/global_data.h"
#include "game/modes/framework/difficulty_factors.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/player/player_controller.h"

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
    auto unit = Units::Usual(team, place);
    unit.Health = Scaled::BossToughness(design.Health);
    unit.Armor = Scaled::BossToughness(design.Health);
    unit.AttackDistance = Scaled::AttackDistance(design.AttackDistance);
    return unit;
}

void EquipGunner(UnitSpawnData& unit, FieldUnit gunner, Equipment machineGun, Equipment hat)
{
    const auto difficulty = static_cast<size_t>(GlobalData::Difficulty);
    if (difficulty >= std::size(Rockets))
        throw Error("Invalid Difficulty: " + EnumName(GlobalData::Difficulty));
    switch (gunner) {
    case FieldUnit::FlameThrowerGunner:
        unit.Weapon = Flames[difficulty];
        unit.Wear(hat, Back_FlamethrowerCanister);
        break;
    case FieldUnit::Grenadier:
        unit.Weapon = Grenades[difficulty];
        unit.Wear(hat, Back_GrenadeBelt);
        break;
    default: unit.Weapon = gunner == FieldUnit::MGGunner ? machineGun : Rockets[difficulty]; unit.Wear(hat, Back_MilitaryBackpack);
    }
    unit.Gadgets = gunner == FieldUnit::MGGunner ? GadgetChoice::Random : GadgetChoice::RandomUnseen;
}

HumanoidCharacterController& SpawnRegular(UnitTeam team, Vec2 place, Equipment weapon, Equipment hat)
{
    auto unit = Units::Usual(team, place);
    unit.Health = Scaled::Toughness(RegularToughness);
    unit.Armor = Scaled::Toughness(RegularToughness);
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
    auto unit = Units::Usual(team, place);
    unit.UnitName = EnumName(team) + EnumName(vehicle);
    unit.UnitColor = {};
    unit.Health = Scaled::BossToughness(design.Health * endurance);
    unit.MoveSpeed = Scaled::VehicleSpeed(design.MoveSpeed);
    unit.AttackDistance = Scaled::AttackDistance(design.AttackDistance);
    return Units::SpawnVehicle(unit);
}
}

/// The dead forget who listened to them, so each life is listened to anew.
void LetLonePlayerReturn(GameModeBase& mode, float seconds)
{
    WhenDead(*PlayerController::Instance(), mode, [&mode, seconds] {
        InGameUIManager::Instance().ShowRespawnIndicator(seconds);
        mode.CallLater(seconds, [&mode, seconds] {
            if (mode.IsGameOver())
                return;
            PlayerController::Instance()->RespawnSinglePlayer();
            LetLonePlayerReturn(mode, seconds);
        });
    });
}
}
