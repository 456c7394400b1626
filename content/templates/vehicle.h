#pragma once

#include "engine/scene/scene_object.h"
#include "game/characters/health.h"
#include "game/kinds/damage_info.h"
#include "game/kinds/equipment.h"

namespace Korvane {
class VehicleBase;

/// What distinguishes one vehicle from another, beside its will.
struct VehiclePlan {
    std::string Picture;    // with the part "gun", which turns about "gun-axis", and the point "muzzle"
    Equipment Weapon{};
    UnitTeam Team = UnitTeam::Ally;
    std::string_view Layer = "Ally";
    float Scale = 1;
    float Width = 0.6f;    // the share of the picture's that is hit
    float Mass = 20;
    float GunRotatingSpeed = 1;
    HealthType Health = HealthType::Vehicle;
    std::string Wreck{};    // its pool; none: nothing is left
};

/// How it drives.
struct DrivePlan {
    float MovementSmoothing = 0.3f;     // seconds: what is heavy starts and stops slowly
    float MaxWheelRotateSpeed = 240;    // degrees a second
    float DustRate = 12;                // clouds a second, at full speed
    float Tremble = 0;                  // of the ground beside it
};

/// Builds the body of a vehicle around its will: drawing, gun, health, what is shot, bar, parachute. `brain` is already on
/// the object.
void BuildVehicle(SceneObject& vehicle, VehicleBase& brain, const VehiclePlan& plan);
/// Wheels and the ground under them. After `BuildVehicle`.
void AddDrive(SceneObject& vehicle, const DrivePlan& plan);
}
