#include "content/templates/vehicle.h"

#include "content/templates/drawn_parts.h"
#include "content/templates/health_bar.h"
#include "content/templates/smoke.h"
#include "engine/core/time.h"
#include "engine/drawing/sprite.h"
#include "engine/drawing/world_label.h"
#include "engine/motion/animator.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/layers.h"
#include "engine/sound/audio_source.h"
#include "game/ai/air_drop.h"
#include "game/ai/vehicle_base.h"
#include "game/ai/vehicle_wheels.h"
#include "game/characters/character_movement_controller.h"
#include "game/characters/character_ui.h"
#include "game/characters/hit_vfx.h"
#include "game/online/sync_transform.h"
#include "game/weapons/weapon_base.h"

namespace Korvane {
namespace {
/// Animates a gun that turns to the other side. The gun itself is mirrored in a single frame; its drawing becomes narrow and
/// then wide again.
class TurningGunPicture : public Component {
    void OnCreate() override { m_RestPosition = Object().LocalPosition(); }

    void OnLateFrame() override
    {
        constexpr float turnSeconds = 0.25f, minWidth = 0.08f;
        const float gunSide = Object().Parent()->LocalRotation().IsMirrored ? -1.0f : 1.0f;
        const float step = 2 / turnSeconds * Time::Delta();    // 2 is the distance from -1 to 1
        m_ShownSide += std::clamp(gunSide - m_ShownSide, -step, step);
        const float width = m_ShownSide * gunSide;    // -1 to 1; negative while the drawing still points to the old side
        Object().SetLocalScale({std::abs(width) < minWidth ? minWidth : width, 1});    // never 0: a gun without width would vanish
        Object().SetLocalPosition({m_RestPosition.x * width, m_RestPosition.y});
    }

    Vec2 m_RestPosition;
    float m_ShownSide = 1;    // moves from 1 (right) to -1 (left) and back
};

/// Lets the gun of the vehicle's drawing turn and shoot. `AddParts` has made the child "Gun" from the part "gun".
void AddGun(SceneObject& mesh, VehicleBase& brain, const VehiclePlan& plan)
{
    const Drawing drawing(plan.Picture);
    auto& gun = mesh.Child("Gun");
    gun.Child("Drawing").Add<TurningGunPicture>();
    auto& muzzle = gun.AddChild("Muzzle");    // its position counts from the point around which the gun turns
    muzzle.SetLocalPosition(drawing.Point("muzzle").value_or(Vec2{}) - drawing.Point("gun-axis").value_or(Vec2{}));
    brain.m_Gun = gun;
    brain.m_WeaponHolder = muzzle;
    brain.m_ShootPoint = muzzle;
    brain.m_EmbeddedWeapon = plan.Weapon;
    brain.m_GunRotatingSpeed = plan.GunTurnRate;
}

void AddParachute(SceneObject& vehicle, float height)
{
    auto& parachute = vehicle.AddChild("Parachute");
    parachute.SetLocalPosition({0, height});
    AddParts(parachute.AddChild("Canopy"), "props/parachute", DrawOrder::Props);
    vehicle.Add<AirDrop>()->m_ParachuteAnimator = parachute.Add<Animator>("parachute");
}

/// Adds the dust behind the rear wheel.
void AddDust(SceneObject& mesh, VehicleWheels& wheels, float cloudsPerSecond)
{
    constexpr Color color = Color::Hex(0xe0c49a, 0.6f);
    constexpr float backwardsAndUp = 160;    // degrees
    auto& dust = mesh.AddChild("Dust");
    const auto& rearWheel = mesh.Child("Wheel-1");    // the first one from the left; the vehicle faces right
    dust.SetLocalPosition({rearWheel.LocalPosition().x, 0.15f});
    AddSmoke(dust, {.Burst = NoBurst,
                    .Rate = cloudsPerSecond,
                    .Life = {0.6f, 1.3f},
                    .Speed = {0.5f, 2},
                    .Direction = backwardsAndUp,
                    .Spread = 50,
                    .Radius = 0.2f,
                    .Gravity = -0.4f,    // negative: the dust rises
                    .Drag = 2,
                    .Size = {0.7f, 1.7f},    // at the start and at the end
                    .StartColor = color,
                    .EndColor = color.WithAlpha(0)});
    wheels.m_Dust = dust.Get<Particles>();
    wheels.m_DustRate = cloudsPerSecond;
}

/// Adds the health, and above the vehicle a health bar and a text for its ammo.
void AddHealthAndLabels(SceneObject& vehicle, const VehiclePlan& plan, float barHeight)
{
    const auto health = vehicle.Add<Health>();
    health->m_HealthType = plan.Health;
    health->m_BloodType = BloodType::Spark;
    auto& canvas = vehicle.AddChild("Canvas");
    canvas.SetLocalPosition({0, barHeight});
    const auto bar = canvas.Add<WorldBar>(Vec2{1, 0.085f}, HealthBarColor(plan.Team));
    DimWhileHealthy(*bar, plan.Team);
    vehicle.Add<HitVFX>()->m_HPSlider = bar;
    const auto ui = vehicle.Add<CharacterUI>();
    ui->m_Canvas = canvas;
    auto& ammo = canvas.AddChild("Ammo");    // stays empty except on aircraft
    ammo.SetLocalPosition({0, 0.22f});
    ui->m_AmmoText = ammo.Add<WorldLabel>("", 0.2f);
}
}

/// Adds everything that a vehicle needs except for its wheels. `brain` is its AI, which the caller has added.
void BuildVehicle(SceneObject& vehicle, VehicleBase& brain, const VehiclePlan& plan)
{
    const Rect bounds = Drawing(plan.Picture).Bounds();
    const float width = bounds.Size().x;
    const float height = bounds.Max.y;    // above the ground, which has the height 0
    const Vec2 colliderSize = Vec2{width * plan.ColliderWidthShare, height} * plan.Scale;
    vehicle.SetLayer(Layers::Index(plan.Layer));
    vehicle.Add<SortingGroup>()->m_Level = -1;    // behind all soldiers
    vehicle.Add<AudioSource>();
    const auto physicsBody = vehicle.Add<Body>();
    physicsBody->SetMass(plan.Mass);
    physicsBody->SetFixedRotation(true);
    vehicle.Add<BoxCollider>(colliderSize, Vec2{0, colliderSize.y / 2});
    vehicle.Add<Multiplayer::SyncTransform>();

    auto& body = vehicle.AddChild("Body");
    auto& mesh = body.AddChild("Mesh");
    mesh.SetLocalScale(plan.Scale);
    AddParts(mesh, plan.Picture, DrawOrder::Bodies);
    brain.m_UnitTeam = plan.Team;
    brain.m_AllowAIAttackPenetration = true;    // its bullets can hit several targets
    brain.m_MeshRoot = body;                    // the AI mirrors it when the vehicle turns round
    brain.m_DestroyedPrefabName = plan.Wreck;
    AddGun(mesh, brain, plan);

    const float justAboveRoof = colliderSize.y + 0.25f;
    AddHealthAndLabels(vehicle, plan, justAboveRoof);
    AddParachute(vehicle, justAboveRoof);
}

/// Adds wheels and movement along the ground to a vehicle from `BuildVehicle`.
void AddDrive(SceneObject& vehicle, const DrivePlan& plan)
{
    vehicle.Get<BoxCollider>()->m_Friction = 0;    // with friction, heavy vehicles couldn't start
    auto& groundCheck = vehicle.AddChild("GroundCheck");
    groundCheck.SetLocalPosition({0, 0.1f});
    const auto movement = vehicle.Add<CharacterMovementController>();
    movement->m_GroundCheck = groundCheck;
    movement->m_WhatIsGround = Layers::Mask("Ground");
    movement->m_MovementSmoothing = plan.MovementSmoothing;
    movement->m_AirControl = true;    // lets it drive on at the start of a ramp, where its middle is in the air
    const auto wheels = vehicle.Add<VehicleWheels>();
    wheels->m_MaxWheelRotateSpeed = plan.MaxWheelRotateSpeed;
    constexpr float secondsToFullSpeed = 1;
    wheels->m_WheelRotateSpeed = plan.MaxWheelRotateSpeed / secondsToFullSpeed;    // an acceleration, in spite of its name
    auto& mesh = vehicle.Child("Body").Child("Mesh");
    AddDust(mesh, *wheels, plan.DustRate);
    wheels->m_CameraShake = plan.CameraShake;
    int wheelNumber = 1;
    while (const auto wheel = mesh.Find("Wheel-" + std::to_string(wheelNumber))) {
        wheels->m_Wheels.emplace_back(*wheel);
        ++wheelNumber;
    }
}
}
