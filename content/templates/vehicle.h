#pragma once

#include "engine/scene/scene_object.h"
#include "game/characters/health.h"
#include "game/kinds/damage_info.h"
#include "game/kinds/equipment.h"

namespace Korvane {
class VehicleBase;

/// The properties of a vehicle's body.
struct VehiclePlan {
    std::string Picture;    // name of a drawing with the part "gun" and the points "gun-axis" and "muzzle"
    Equipment Weapon{};
    UnitTeam Team = UnitTeam::Ally;
    std::string_view Layer = "Ally";    // the physics layer
    float Scale = 1;
    float ColliderWidthShare = 0.6f;    // width of the collider, as a share of the drawing's width
    float Mass = 20;
    float GunTurnRate = 1;    // speed at which the gun turns: this number times the angle to its target, per second
    HealthType Health = HealthType::Vehicle;
    std::string Wreck{};    // name of the pool with its wrecks; empty: no wreck
};

struct DrivePlan {
    float MovementSmoothing = 0.3f;     // seconds to reach a new speed, roughly
    float MaxWheelRotateSpeed = 240;    // degrees a second
    float DustRate = 12;                // clouds of dust a second at full speed
    float CameraShake = 0;    // for `PlayerCameraController::ShakeThisFrame`: how much the camera shakes beside the vehicle at full speed
};

/// Adds everything that a vehicle needs besides its AI: drawing, gun, colliders, health, health bar and parachute. `brain` is the AI; the
/// object must already have it.
void BuildVehicle(SceneObject& vehicle, VehicleBase& brain, const VehiclePlan& plan);
/// Adds wheels and movement along the ground. Call `BuildVehicle` first.
void AddDrive(SceneObject& vehicle, const DrivePlan& plan);
}
