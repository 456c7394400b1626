// Guns that fight by themselves, under the names of their pools.

#include "content/templates/drawn_parts.h"
#include "engine/drawing/sprite.h"
#include "engine/drawing/world_label.h"
#include "engine/motion/animator.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/layers.h"
#include "engine/scene/template.h"
#include "engine/sound/audio_source.h"
#include "game/ai/stationary_vehicle_character_controller.h"
#include "game/characters/character_ui.h"
#include "game/characters/hit_vfx.h"
#include "game/online/sync_transform.h"

using Korvane::Equipment;

namespace {
void AddParachute(SceneObject& gun, StationaryVehicleCharacterController& brain, float height)
{
    auto& parachute = gun.AddChild("Parachute");
    parachute.SetLocalPosition({0, height});
    AddParts(parachute.AddChild("Canopy"), "props/parachute", DrawOrder::Props);
    brain.m_ParachuteAnimator = parachute.Add<Animator>("parachute");
}

void BuildSentryGun(SceneObject& gun, const std::string& picture, Equipment weapon, float scale)
{
    const Drawing drawing(picture);
    const Rect bounds = drawing.Bounds();
    gun.SetLayer(Layers::Index("Ally"));
    gun.Add<SortingGroup>();
    gun.Add<AudioSource>();
    const auto body = gun.Add<Body>();
    body->SetMass(20);
    body->SetFixedRotation(true);
    gun.Add<BoxCollider>(Vec2{bounds.Size().x * 0.6f, bounds.Max.y} * scale, Vec2{0, bounds.Max.y * scale / 2});
    gun.Add<Korvane::Multiplayer::SyncTransform>();

    const auto brain = gun.Add<StationaryVehicleCharacterController>();
    auto& turning = gun.AddChild("Body");
    auto& mesh = turning.AddChild("Mesh");
    mesh.SetLocalScale({scale, scale, 1});
    AddParts(mesh, picture, DrawOrder::Bodies);
    auto& joint = mesh.Child("Gun");
    auto& muzzle = joint.AddChild("Muzzle");
    muzzle.SetLocalPosition(drawing.Point("muzzle").value_or(Vec2{}) - drawing.Point("gun-axis").value_or(Vec2{}));

    brain->m_UnitTeam = Korvane::UnitTeam::Ally;
    brain->m_MeshRoot = turning;
    brain->m_Gun = joint;
    brain->m_WeaponHolder = brain->m_ShootPoint = muzzle;
    brain->m_EmbeddedWeapon = weapon;
    brain->m_GunRotatingSpeed = 6;
    brain->m_WhatIsGround = Layers::Mask("Ground");
    auto& feet = gun.AddChild("GroundCheck");
    feet.SetLocalPosition({0, 0.1f});
    brain->m_GroundCheck = feet;

    const auto health = gun.Add<Health>();
    health->m_HealthType = HealthType::Vehicle;
    health->m_BloodType = BloodType::Spark;
    const float top = bounds.Max.y * scale + 0.25f;
    auto& canvas = gun.AddChild("Canvas");
    canvas.SetLocalPosition({0, top});
    gun.Add<HitVFX>()->m_HPSlider = canvas.Add<WorldBar>(Vec2{1, 0.085f}, Color::Hex(0x43d17a));
    gun.Add<CharacterUI>()->m_Canvas = canvas;
    AddParachute(gun, *brain, top);
}

const Template Templates[] = {
    {"AllySentryGun", [](SceneObject& o) { BuildSentryGun(o, "vehicles/sentry_gun", Equipment::Weapon_SentryGun, 0.85f); }},
    {"AllyHeavySentryGun", [](SceneObject& o) { BuildSentryGun(o, "vehicles/sentry_gun", Equipment::Weapon_HeavySentryGun, 1.1f); }},
    {"AllyHMGSentryGun", [](SceneObject& o) { BuildSentryGun(o, "vehicles/hmg_sentry_gun", Equipment::Weapon_HMGSentryGun, 0.9f); }},
};
}
