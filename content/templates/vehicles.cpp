// What fights by itself and is no soldier, under the names of their pools.

#include "content/templates/vehicle.h"
#include "engine/core/enum_name.h"
#include "engine/drawing/sprite.h"
#include "engine/physics/body.h"
#include "engine/scene/template.h"
#include "game/ai/aerial_vehicle_character_controller.h"
#include "game/ai/stationary_vehicle_character_controller.h"
#include "game/ai/vehicle_character_controller.h"
#include "game/ai/vehicle_following_character_controller.h"

using Korvane::Equipment;
using Korvane::UnitTeam;

namespace {
void BuildSentryGun(SceneObject& gun, const std::string& picture, Equipment weapon, float scale)
{
    BuildVehicle(gun, *gun.Add<StationaryVehicleCharacterController>(),
                 {.Picture = picture, .Weapon = weapon, .Scale = scale, .GunRotatingSpeed = 6});
}

/// What drives. Both sides have the same ones.
struct Car {
    std::string Picture;
    Equipment Weapon;
    float Mass;
    DrivePlan Drive;
    std::string Wreck;
};
const Car Hmgv{"vehicles/hmgv", Equipment::Weapon_HMGV, 60, {0.25f, 300}, "DestroyedHMGV"};
const Car Ifv{"vehicles/ifv", Equipment::Weapon_IFV, 120, {0.5f, 260}, "DestroyedIFV"};
const Car Mbt{"vehicles/mbt", Equipment::Weapon_MBT, 240, {0.8f, 260}, "DestroyedMBT"};
const Car Technical{"vehicles/technical", Equipment::Weapon_Technical, 40, {0.2f, 300}, "DestroyedTechnical"};

template <class Brain>
void BuildCar(SceneObject& vehicle, const Car& car, UnitTeam team)
{
    const auto brain = vehicle.Add<Brain>();
    brain->m_CanFlip = std::is_same_v<Brain, VehicleCharacterController>;
    BuildVehicle(vehicle, *brain,
                 {.Picture = car.Picture,
                  .Weapon = car.Weapon,
                  .Team = team,
                  .Layer = EnumName(team),
                  .Width = 0.9f,
                  .Mass = car.Mass,
                  .Wreck = car.Wreck});
    AddDrive(vehicle, car.Drive);
}

/// `TEAM` + `name`, for both teams.
Template CarOf(UnitTeam team, std::string_view name, const Car& car)
{
    return {EnumName(team) + std::string(name), [team, car](SceneObject& o) { BuildCar<VehicleCharacterController>(o, car, team); }};
}

void BuildEmplacement(SceneObject& gun, const std::string& picture, Equipment weapon, UnitTeam team, const std::string& wreck)
{
    const auto brain = gun.Add<StationaryVehicleCharacterController>();
    brain->m_CanFlip = false;
    BuildVehicle(gun, *brain,
                 {.Picture = picture, .Weapon = weapon, .Team = team, .Layer = EnumName(team), .Width = 0.9f, .Mass = 500, .Wreck = wreck});
}

void BuildGunship(SceneObject& gunship)
{
    const auto brain = gunship.Add<AerialVehicleCharacterController>();
    brain->m_CanFlip = false;
    BuildVehicle(gunship, *brain, {.Picture = "vehicles/light_gunship", .Weapon = Equipment::Weapon_LightGunship, .GunRotatingSpeed = 4});
    gunship.Get<Body>()->SetGravityScale(0);
    brain->m_RotateRoot = brain->m_MeshRoot;
}

void BuildWreck(SceneObject& wreck, const std::string& picture) { wreck.Add<Sprite>(Drawing(picture), DrawOrder::Props); }

const Template Templates[] = {
    {"AllySentryGun", [](SceneObject& o) { BuildSentryGun(o, "vehicles/sentry_gun", Equipment::Weapon_SentryGun, 0.85f); }},
    {"AllyHeavySentryGun", [](SceneObject& o) { BuildSentryGun(o, "vehicles/sentry_gun", Equipment::Weapon_HeavySentryGun, 1.1f); }},
    {"AllyHMGSentryGun", [](SceneObject& o) { BuildSentryGun(o, "vehicles/hmg_sentry_gun", Equipment::Weapon_HMGSentryGun, 0.9f); }},
    {"AllySAMTurret", [](SceneObject& o) { BuildEmplacement(o, "vehicles/sam_turret", Equipment::Weapon_SAMTurret, UnitTeam::Ally, ""); }},
    {"EnemyBunker",
     [](SceneObject& o) { BuildEmplacement(o, "vehicles/bunker", Equipment::Weapon_Bunker, UnitTeam::Enemy, "DestroyedBunker"); }},
    CarOf(UnitTeam::Enemy, "HMGV", Hmgv),
    CarOf(UnitTeam::Ally, "HMGV", Hmgv),
    CarOf(UnitTeam::Enemy, "IFV", Ifv),
    CarOf(UnitTeam::Ally, "IFV", Ifv),
    CarOf(UnitTeam::Enemy, "MBT", Mbt),
    CarOf(UnitTeam::Ally, "MBT", Mbt),
    CarOf(UnitTeam::Enemy, "Technical", Technical),
    {"AllyHMGVFollowing", [](SceneObject& o) { BuildCar<VehicleFollowingCharacterController>(o, Hmgv, UnitTeam::Ally); }},
    {"AllyLightGunship", BuildGunship},
    {"DestroyedHMGV", [](SceneObject& o) { BuildWreck(o, "vehicles/hmgv_wreck"); }},
    {"DestroyedIFV", [](SceneObject& o) { BuildWreck(o, "vehicles/ifv_wreck"); }},
    {"DestroyedMBT", [](SceneObject& o) { BuildWreck(o, "vehicles/mbt_wreck"); }},
    {"DestroyedTechnical", [](SceneObject& o) { BuildWreck(o, "vehicles/technical_wreck"); }},
    {"DestroyedBunker", [](SceneObject& o) { BuildWreck(o, "vehicles/bunker_wreck"); }},
};
}
