// Templates of sentry guns, emplacements, vehicles and their wrecks. Each has a pool with the name of the template.

#include "content/templates/drawn_parts.h"
#include "content/templates/lanes.h"
#include "content/templates/smoke.h"
#include "content/templates/vehicle.h"
#include "engine/core/enum_name.h"
#include "engine/drawing/particles.h"
#include "engine/drawing/sprite.h"
#include "engine/motion/animator.h"
#include "engine/physics/body.h"
#include "engine/scene/template.h"
#include "game/ai/aerial_vehicle_character_controller.h"
#include "game/ai/stationary_vehicle_character_controller.h"
#include "game/ai/vehicle_character_controller.h"
#include "game/ai/vehicle_following_character_controller.h"
#include "game/kinds/items.h"
#include "game/weapons/weapon_base.h"

namespace Korvane {

namespace {
constexpr const char* NoWreck = "";

void BuildSentryGun(SceneObject& gun, const std::string& picture, Equipment weapon, float scale)
{
    BuildVehicle(gun, *gun.Add<StationaryVehicleCharacterController>(),
                 {.Picture = picture, .Weapon = weapon, .Scale = scale, .GunTurnRate = 6});
}

/// A type of vehicle that drives. Both teams use the same types, with different drawings.
struct Car {
    Equipment Weapon;
    float Mass;
    DrivePlan Drive;
    std::string Wreck;    // name of the pool with its wrecks
};
/// A truck with a heavy machine gun.
const Car Hmgv{
    .Weapon = Equipment::Weapon_HMGV,
    .Mass = 60,
    .Drive = {.MovementSmoothing = 0.25f, .MaxWheelRotateSpeed = 300, .DustRate = 12},
    .Wreck = "DestroyedHMGV",
};
/// An infantry fighting vehicle.
const Car Ifv{
    .Weapon = Equipment::Weapon_IFV,
    .Mass = 120,
    .Drive = {.MovementSmoothing = 0.5f, .MaxWheelRotateSpeed = 260, .DustRate = 20, .CameraShake = 0.06f},
    .Wreck = "DestroyedIFV",
};
/// A main battle tank.
const Car Mbt{
    .Weapon = Equipment::Weapon_MBT,
    .Mass = 240,
    .Drive = {.MovementSmoothing = 0.8f, .MaxWheelRotateSpeed = 260, .DustRate = 28, .CameraShake = 0.12f},
    .Wreck = "DestroyedMBT",
};
/// A pickup truck with a machine gun.
const Car Technical{
    .Weapon = Equipment::Weapon_Technical,
    .Mass = 40,
    .Drive = {.MovementSmoothing = 0.2f, .MaxWheelRotateSpeed = 300, .DustRate = 12},
    .Wreck = "DestroyedTechnical",
};

/// Puts a driving vehicle into one of three lanes behind all soldiers. Vehicles in the front lanes stop closer to their target, so that
/// they don't hide those in the back lanes.
void SpreadOverLanes(SceneObject& vehicle, DrivingVehicle& brain)
{
    constexpr float laneDistance = 0.1f;                             // units between two lanes, downwards
    constexpr float offsetPerLane = -1.05f, randomOffset = -0.4f;    // units; below 0, the vehicle stops closer to its target
    constexpr int backmostLevel = -5;
    const auto lane = static_cast<float>(AssignLane(vehicle, laneDistance, backmostLevel));    // 0 is the backmost lane
    const float offsetOfLane = offsetPerLane * lane;
    brain.m_MaxRandomAttackDistanceOffset = offsetOfLane;
    brain.m_MinRandomAttackDistanceOffset = offsetOfLane + randomOffset;
    auto& healthBar = vehicle.Child("Canvas");    // has to follow the drawing, which `AssignLane` has moved down
    healthBar.SetLocalPosition(healthBar.LocalPosition() - Vec2{0, laneDistance * lane});
}

/// Builds a vehicle that drives. `Brain` is its AI.
template <class Brain>
void BuildCar(SceneObject& vehicle, const std::string& picture, const Car& car, UnitTeam team)
{
    const auto brain = vehicle.Add<Brain>();
    constexpr bool followsPlayers = std::is_same_v<Brain, VehicleFollowingCharacterController>;
    constexpr bool canTurnRound = !followsPlayers;    // vehicles that follow players drive backwards instead
    brain->m_CanFlip = canTurnRound;
    BuildVehicle(vehicle, *brain,
                 {.Picture = picture,
                  .Weapon = car.Weapon,
                  .Team = team,
                  .Layer = EnumName(team),    // the layers "Ally" and "Enemy" are named after the teams
                  .ColliderWidthShare = 0.9f,
                  .Mass = car.Mass,
                  .Wreck = car.Wreck});
    AddDrive(vehicle, car.Drive);
    SpreadOverLanes(vehicle, *brain);
}

/// Returns the template of a vehicle. Its name is that of the team followed by `name`, for example "EnemyHMGV".
Template CarTemplate(UnitTeam team, std::string_view name, const std::string& picture, const Car& car)
{
    return {EnumName(team) + std::string(name),
            [team, picture, car](SceneObject& o) { BuildCar<VehicleCharacterController>(o, picture, car, team); }};
}

/// Builds a fixed gun that faces the other team and can't turn round.
void BuildEmplacement(SceneObject& gun, const std::string& picture, Equipment weapon, UnitTeam team, const std::string& wreck)
{
    const auto brain = gun.Add<StationaryVehicleCharacterController>();
    brain->m_CanFlip = false;
    brain->m_WreckSeconds = 0;    // the wreck stays until the end of the match
    BuildVehicle(gun, *brain,
                 {.Picture = picture,
                  .Weapon = weapon,
                  .Team = team,
                  .Layer = EnumName(team),
                  .ColliderWidthShare = 0.9f,
                  .Mass = 500,
                  .Wreck = wreck});
    if (team == UnitTeam::Enemy)
        brain->m_MeshRoot->SetLocalRotation(Mirrored);    // faces left, from where the players come
}

/// Builds the gunship, an aircraft that hovers above the player and fires at enemies.
void BuildGunship(SceneObject& gunship)
{
    const auto brain = gunship.Add<AerialVehicleCharacterController>();
    brain->m_CanFlip = false;                  // only the gun turns to targets behind the gunship
    brain->m_HoverVerticalThreshold = 4.5f;    // units above the player; low enough to stay below the texts at the top of the screen
    constexpr float gunTurnRate = 4;           // degrees a second for each degree that is left to the target
    BuildVehicle(gunship, *brain,
                 {.Picture = "vehicles/light_gunship", .Weapon = Equipment::Weapon_LightGunship, .GunTurnRate = gunTurnRate});
    gunship.Get<Body>()->SetGravityScale(0);
    brain->m_RotateRoot = brain->m_MeshRoot;    // the whole drawing tilts during the flight
}

constexpr float FireSeconds = 9;    // how long a wreck burns
// clang-format off
const ParticleStyle WreckSmoke = {.Burst = NoBurst, .Rate = 9, .Duration = FireSeconds, .Life = {1.2f, 2.6f}, .Speed = {1, 2.2f}, .Spread = 30,
                                  .Width = 0.5f, .Gravity = -0.5f, .Size = {0.5f, 1.9f}, .StartColor = Color::Hex(0x2b2725, 0.6f),
                                  .EndColor = Color::Hex(0x2b2725, 0)};
const ParticleStyle WreckFire = {.Burst = 24, .Rate = 60, .Duration = FireSeconds, .Life = {0.3f, 0.75f}, .Speed = {1.2f, 3.4f}, .Spread = 24,
                                 .Width = 1.1f, .Size = {0.55f, 0.08f}, .StartColor = Color::Hex(0xffa03a, 0.85f), .EndColor = Color::Hex(0xff4a12, 0),
                                 .Glows = true};
// clang-format on

/// Builds the wreck of a vehicle. Only a wreck with a turret burns. The turret is thrown into the air and falls back.
void BuildWreck(SceneObject& wreck, const std::string& picture)
{
    constexpr int drawLevel = -6;                // behind all characters and vehicles
    constexpr Vec2 fireOffset{-0.3f, -0.35f};    // from the middle of the wreck, at the height of the turret's axis
    AddParts(wreck, picture, DrawOrder::Bodies, drawLevel);
    if (!wreck.Find("Turret"))    // `AddParts` has made it if the drawing has a turret
        return;
    wreck.Add<Animator>("wreck");    // throws the turret
    auto& fire = wreck.AddChild("Fire");
    fire.SetLocalPosition(Vec2{0, Drawing(picture).Point("turret-axis")->y} + fireOffset);
    AddSmoke(fire, WreckSmoke);
    fire.Add<Particles>(WreckFire);
}

const Template Templates[] = {
    {"AllySentryGun", [](SceneObject& o) { BuildSentryGun(o, "vehicles/sentry_gun", Equipment::Weapon_SentryGun, 0.85f); }},
    {"AllyHeavySentryGun", [](SceneObject& o) { BuildSentryGun(o, "vehicles/sentry_gun", Equipment::Weapon_HeavySentryGun, 1.1f); }},
    {"AllyHMGSentryGun", [](SceneObject& o) { BuildSentryGun(o, "vehicles/hmg_sentry_gun", Equipment::Weapon_HMGSentryGun, 0.9f); }},
    {"AllySAMTurret",
     [](SceneObject& o) { BuildEmplacement(o, "vehicles/sam_turret", Equipment::Weapon_SAMTurret, UnitTeam::Ally, NoWreck); }},
    {"EnemyBunker",
     [](SceneObject& o) { BuildEmplacement(o, "vehicles/bunker", Equipment::Weapon_Bunker, UnitTeam::Enemy, "DestroyedBunker"); }},
    CarTemplate(UnitTeam::Enemy, "HMGV", "vehicles/hmgv_enemy", Hmgv),
    CarTemplate(UnitTeam::Ally, "HMGV", "vehicles/hmgv", Hmgv),
    CarTemplate(UnitTeam::Enemy, "IFV", "vehicles/ifv_enemy", Ifv),
    CarTemplate(UnitTeam::Ally, "IFV", "vehicles/ifv", Ifv),
    CarTemplate(UnitTeam::Enemy, "MBT", "vehicles/mbt_enemy", Mbt),
    CarTemplate(UnitTeam::Ally, "MBT", "vehicles/mbt", Mbt),
    CarTemplate(UnitTeam::Enemy, "Technical", "vehicles/technical", Technical),
    {"AllyHMGVFollowing", [](SceneObject& o) { BuildCar<VehicleFollowingCharacterController>(o, "vehicles/hmgv", Hmgv, UnitTeam::Ally); }},
    {"AllyLightGunship", BuildGunship},
    {"DestroyedHMGV", [](SceneObject& o) { BuildWreck(o, "vehicles/hmgv_wreck"); }},
    {"DestroyedIFV", [](SceneObject& o) { BuildWreck(o, "vehicles/ifv_wreck"); }},
    {"DestroyedMBT", [](SceneObject& o) { BuildWreck(o, "vehicles/mbt_wreck"); }},
    {"DestroyedTechnical", [](SceneObject& o) { BuildWreck(o, "vehicles/technical_wreck"); }},
    {"DestroyedBunker", [](SceneObject& o) { BuildWreck(o, "vehicles/bunker_wreck"); }},
};
}
}
