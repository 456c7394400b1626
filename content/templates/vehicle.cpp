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

namespace Korvane {
namespace {
/// A gun that aims at once at whoever is behind it is seen to swing round: its picture grows narrow, and wide again.
class SwingingPicture : public Component {
    void OnCreate() override { m_Place = Object().LocalPosition(); }

    void OnLateFrame() override
    {
        constexpr float swingSeconds = 0.25f, narrowest = 0.08f;
        const float side = Object().Parent()->LocalRotation().IsMirrored ? -1.0f : 1.0f;
        const float step = 2 / swingSeconds * Time::Delta();
        m_Shown += std::clamp(side - m_Shown, -step, step);
        const float width = m_Shown * side;
        Object().SetLocalScale({std::abs(width) < narrowest ? narrowest : width, 1});
        Object().SetLocalPosition({m_Place.x * width, m_Place.y});
    }

    Vec2 m_Place;
    float m_Shown = 1;    // -1: as wide as it is, to the other side
};

void AddGun(SceneObject& mesh, VehicleBase& brain, const VehiclePlan& plan)
{
    const Drawing drawing(plan.Picture);
    auto& gun = mesh.Child("Gun");
    gun.Child("Drawing").Add<SwingingPicture>();
    auto& muzzle = gun.AddChild("Muzzle");
    muzzle.SetLocalPosition(drawing.Point("muzzle").value_or(Vec2{}) - drawing.Point("gun-axis").value_or(Vec2{}));
    brain.m_Gun = gun;
    brain.m_WeaponHolder = brain.m_ShootPoint = muzzle;
    brain.m_EmbeddedWeapon = plan.Weapon;
    brain.m_GunRotatingSpeed = plan.GunRotatingSpeed;
}

void AddParachute(SceneObject& vehicle, float height)
{
    auto& parachute = vehicle.AddChild("Parachute");
    parachute.SetLocalPosition({0, height});
    AddParts(parachute.AddChild("Canopy"), "props/parachute", DrawOrder::Props);
    vehicle.Add<AirDrop>()->m_ParachuteAnimator = parachute.Add<Animator>("parachute");
}

/// Behind the rear wheel.
void AddDust(SceneObject& mesh, VehicleWheels& wheels, float rate)
{
    constexpr Color dust = Color::Hex(0xe0c49a, 0.6f);
    auto& place = mesh.AddChild("Dust");
    place.SetLocalPosition({mesh.Child("Wheel-1").LocalPosition().x, 0.15f});
    AddSmoke(place, {.Burst = 0,
                     .Rate = rate,
                     .Life = {0.6f, 1.3f},
                     .Speed = {0.5f, 2},
                     .Direction = 160,
                     .Spread = 50,
                     .Radius = 0.2f,
                     .Gravity = -0.4f,
                     .Drag = 2,
                     .Size = {0.7f, 1.7f},
                     .Birth = dust,
                     .End = dust.WithAlpha(0)});
    wheels.m_Dust = place.Get<Particles>();
    wheels.m_DustRate = rate;
}
}

void BuildVehicle(SceneObject& vehicle, VehicleBase& brain, const VehiclePlan& plan)
{
    const Rect bounds = Drawing(plan.Picture).Bounds();
    const Vec2 size = Vec2{bounds.Size().x * plan.Width, bounds.Max.y} * plan.Scale;
    vehicle.SetLayer(Layers::Index(plan.Layer));
    vehicle.Add<SortingGroup>()->m_Level = -1;    // whoever walks beside it is seen
    vehicle.Add<AudioSource>();
    const auto body = vehicle.Add<Body>();
    body->SetMass(plan.Mass);
    body->SetFixedRotation(true);
    vehicle.Add<BoxCollider>(size, Vec2{0, size.y / 2});
    vehicle.Add<Multiplayer::SyncTransform>();

    auto& turning = vehicle.AddChild("Body");
    auto& mesh = turning.AddChild("Mesh");
    mesh.SetLocalScale(plan.Scale);
    AddParts(mesh, plan.Picture, DrawOrder::Bodies);
    brain.m_UnitTeam = plan.Team;
    brain.m_AllowAIAttackPenetration = true;
    brain.m_MeshRoot = turning;
    brain.m_DestroyedPrefabName = plan.Wreck;
    AddGun(mesh, brain, plan);

    const auto health = vehicle.Add<Health>();
    health->m_HealthType = plan.Health;
    health->m_BloodType = BloodType::Spark;
    const float top = size.y + 0.25f;
    auto& canvas = vehicle.AddChild("Canvas");
    canvas.SetLocalPosition({0, top});
    const auto bar = canvas.Add<WorldBar>(Vec2{1, 0.085f}, HealthBarColor(plan.Team));
    Whisper(*bar, plan.Team);
    vehicle.Add<HitVFX>()->m_HPSlider = bar;
    const auto ui = vehicle.Add<CharacterUI>();
    ui->m_Canvas = canvas;
    auto& rounds = canvas.AddChild("Ammo");    // empty for all whose rounds don't matter
    rounds.SetLocalPosition({0, 0.22f});
    ui->m_AmmoText = rounds.Add<WorldLabel>("", 0.2f);
    AddParachute(vehicle, top);
}

void AddDrive(SceneObject& vehicle, const DrivePlan& plan)
{
    vehicle.Get<BoxCollider>()->m_Friction = 0;    // a heavy one would never start
    auto& feet = vehicle.AddChild("GroundCheck");
    feet.SetLocalPosition({0, 0.1f});
    const auto movement = vehicle.Add<CharacterMovementController>();
    movement->m_GroundCheck = feet;
    movement->m_WhatIsGround = Layers::Mask("Ground");
    movement->m_MovementSmoothing = plan.MovementSmoothing;
    movement->m_AirControl = true;    // its middle hangs in the air while it climbs a ramp
    const auto wheels = vehicle.Add<VehicleWheels>();
    wheels->m_MaxWheelRotateSpeed = wheels->m_WheelRotateSpeed = plan.MaxWheelRotateSpeed;
    auto& mesh = vehicle.Child("Body").Child("Mesh");
    AddDust(mesh, *wheels, plan.DustRate);
    wheels->m_Tremble = plan.Tremble;
    for (int number = 1; const auto wheel = mesh.Find("Wheel-" + std::to_string(number)); ++number)
        wheels->m_Wheels.emplace_back(*wheel);
}
}
