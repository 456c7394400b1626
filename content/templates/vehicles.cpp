// What fights by itself and is no soldier, under the names of their pools.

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

namespace Korvane {

namespace {
void BuildSentryGun(SceneObject& gun, const std::string& picture, Equipment weapon, float scale)
{
    BuildVehicle(gun, *gun.Add<StationaryVehicleCharacterController>(),
                 {.Picture = picture, .Weapon = weapon, .Scale = scale, .GunRotatingSpeed = 6});
}

/// What drives. Both sides have the same ones, each in its own paint.
struct Car {
    Equipment Weapon;
    float Mass;
    DrivePlan Drive;
    std::string Wreck;
};
const Car Hmgv{Equipment::Weapon_HMGV, 60, {0.25f, 300, 12}, "DestroyedHMGV"};
const Car Ifv{Equipment::Weapon_IFV, 120, {0.5f, 260, 20, 0.06f}, "DestroyedIFV"};
const Car Mbt{Equipment::Weapon_MBT, 240, {0.8f, 260, 28, 0.12f}, "DestroyedMBT"};
const Car Technical{Equipment::Weapon_Technical, 40, {0.2f, 300, 12}, "DestroyedTechnical"};

/// Behind all soldiers, and none where another one stops.
void SpreadColumn(SceneObject& vehicle, DrivingVehicle& brain)
{
    constexpr float width = 0.1f, gap = 1.05f, scatter = 0.4f;    // units
    constexpr int backmostLevel = -5;
    const auto lane = static_cast<float>(ChooseLane(vehicle, width, backmostLevel));
    brain.m_MaxRandomAttackDistanceOffset = -gap * lane;
    brain.m_MinRandomAttackDistanceOffset = brain.m_MaxRandomAttackDistanceOffset - scatter;
    auto& canvas = vehicle.Child("Canvas");
    canvas.SetLocalPosition(canvas.LocalPosition() - Vec2{0, width * lane});
}

template <class Brain>
void BuildCar(SceneObject& vehicle, const std::string& picture, const Car& car, UnitTeam team)
{
    const auto brain = vehicle.Add<Brain>();
    brain->m_CanFlip = std::is_same_v<Brain, VehicleCharacterController>;
    BuildVehicle(vehicle, *brain,
                 {.Picture = picture,
                  .Weapon = car.Weapon,
                  .Team = team,
                  .Layer = EnumName(team),
                  .Width = 0.9f,
                  .Mass = car.Mass,
                  .Wreck = car.Wreck});
    AddDrive(vehicle, car.Drive);
    SpreadColumn(vehicle, *brain);
}

/// `TEAM` + `name`, for both teams.
Template CarOf(UnitTeam team, std::string_view name, const std::string& picture, const Car& car)
{
    return {EnumName(team) + std::string(name),
            [team, picture, car](SceneObject& o) { BuildCar<VehicleCharacterController>(o, picture, car, team); }};
}

void BuildEmplacement(SceneObject& gun, const std::string& picture, Equipment weapon, UnitTeam team, const std::string& wreck)
{
    const auto brain = gun.Add<StationaryVehicleCharacterController>();
    brain->m_CanFlip = false;
    brain->m_WreckSeconds = 0;
    BuildVehicle(gun, *brain,
                 {.Picture = picture, .Weapon = weapon, .Team = team, .Layer = EnumName(team), .Width = 0.9f, .Mass = 500, .Wreck = wreck});
    if (team == UnitTeam::Enemy)
        brain->m_MeshRoot->SetLocalRotation(Mirrored);    // the players come from the left
}

void BuildGunship(SceneObject& gunship)
{
    const auto brain = gunship.Add<AerialVehicleCharacterController>();
    brain->m_CanFlip = false;
    brain->m_HoverVerticalThreshold = 4.5f;    // below what is written at the top of the picture
    BuildVehicle(gunship, *brain, {.Picture = "vehicles/light_gunship", .Weapon = Equipment::Weapon_LightGunship, .GunRotatingSpeed = 4});
    gunship.Get<Body>()->SetGravityScale(0);
    brain->m_RotateRoot = brain->m_MeshRoot;
}

constexpr float FireSeconds = 9;    // that a wreck burns
// clang-format off
const ParticleStyle WreckSmoke = {.Burst = 0, .Rate = 9, .Duration = FireSeconds, .Life = {1.2f, 2.6f}, .Speed = {1, 2.2f}, .Spread = 30,
                                  .Width = 0.5f, .Gravity = -0.5f, .Size = {0.5f, 1.9f}, .Birth = Color::Hex(0x2b2725, 0.6f),
                                  .End = Color::Hex(0x2b2725, 0)};
const ParticleStyle WreckFire = {.Burst = 24, .Rate = 60, .Duration = FireSeconds, .Life = {0.3f, 0.75f}, .Speed = {1.2f, 3.4f}, .Spread = 24,
                                 .Width = 1.1f, .Size = {0.55f, 0.08f}, .Birth = Color::Hex(0xffa03a, 0.85f), .End = Color::Hex(0xff4a12, 0),
                                 .Glows = true};
// clang-format on

/// Behind all who fight on. Its turret flies up, turns over and falls back askew, while the hull burns.
void BuildWreck(SceneObject& wreck, const std::string& picture)
{
    constexpr Vec2 fireBelowRing{-0.3f, -0.35f};
    AddParts(wreck, picture, DrawOrder::Bodies, -6);
    if (!wreck.Find("Turret"))
        return;
    wreck.Add<Animator>("wreck");
    auto& fire = wreck.AddChild("Fire");
    fire.SetLocalPosition(Vec2{0, Drawing(picture).Point("turret-axis")->y} + fireBelowRing);
    AddSmoke(fire, WreckSmoke);
    fire.Add<Particles>(WreckFire);
}

const Template Templates[] = {
    {"AllySentryGun", [](SceneObject& o) { BuildSentryGun(o, "vehicles/sentry_gun", Equipment::Weapon_SentryGun, 0.85f); }},
    {"AllyHeavySentryGun", [](SceneObject& o) { BuildSentryGun(o, "vehicles/sentry_gun", Equipment::Weapon_HeavySentryGun, 1.1f); }},
    {"AllyHMGSentryGun", [](SceneObject& o) { BuildSentryGun(o, "vehicles/hmg_sentry_gun", Equipment::Weapon_HMGSentryGun, 0.9f); }},
    {"AllySAMTurret", [](SceneObject& o) { BuildEmplacement(o, "vehicles/sam_turret", Equipment::Weapon_SAMTurret, UnitTeam::Ally, ""); }},
    {"EnemyBunker",
     [](SceneObject& o) { BuildEmplacement(o, "vehicles/bunker", Equipment::Weapon_Bunker, UnitTeam::Enemy, "DestroyedBunker"); }},
    CarOf(UnitTeam::Enemy, "HMGV", "vehicles/hmgv_enemy", Hmgv),
    CarOf(UnitTeam::Ally, "HMGV", "vehicles/hmgv", Hmgv),
    CarOf(UnitTeam::Enemy, "IFV", "vehicles/ifv_enemy", Ifv),
    CarOf(UnitTeam::Ally, "IFV", "vehicles/ifv", Ifv),
    CarOf(UnitTeam::Enemy, "MBT", "vehicles/mbt_enemy", Mbt),
    CarOf(UnitTeam::Ally, "MBT", "vehicles/mbt", Mbt),
    CarOf(UnitTeam::Enemy, "Technical", "vehicles/technical", Technical),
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
