// Templates of the projectiles that launchers, flame throwers and aircraft fire.

#include "content/templates/smoke.h"
#include "content/templates/thick_line.h"
#include "engine/drawing/sprite.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/layers.h"
#include "engine/scene/template.h"
#include "game/weapons/projectile.h"

namespace Korvane {
using namespace Weapon;

namespace {
constexpr float Mass = 0.001f;    // very light, so that a hit doesn't push anybody

enum class Trail : uint8_t {
    Smoke,    // hidden if the player has switched smoke off
    Glow,     // fire, or light of another color; always visible
};

template <class Kind>
Ref<Kind> BuildProjectile(SceneObject& object, Vec2 size)
{
    object.Add<Body>()->SetMass(Mass);
    object.Add<BoxCollider>(size);
    return object.Add<Kind>();
}

/// Adds a trail of particles. `startSize` and `startColor` are those of a particle when it appears.
void AddTrail(SceneObject& object, Trail kind, float particlesPerSecond, float startSize, float endSize, Color startColor, Color endColor)
{
    ParticleStyle style;
    style.Burst = NoBurst;
    style.Rate = particlesPerSecond;
    style.Life = {0.3f, 0.7f};    // shortest and longest, in seconds
    style.Speed = {0, 0.5f};      // lowest and highest, in units per second
    style.Size = {startSize, endSize};
    style.StartColor = startColor;
    style.EndColor = endColor;
    style.Glows = kind == Trail::Glow;
    if (kind == Trail::Glow)
        object.Add<Particles>(style);
    else
        AddSmoke(object, style);
}

const Template Templates[] = {
    {"ProjectileGrenade",
     [](SceneObject& object) {
         BuildProjectile<ExplosiveProjectile>(object, {0.16f, 0.12f});
         object.Add<Sprite>(Drawing("effects/shell"), DrawOrder::Effects);
         AddTrail(object, Trail::Smoke, 40, 0.1f, 0.25f, Color::Hex(0xd5dde3, 0.5f), Color::Hex(0xd5dde3, 0));
     }},
    {"ProjectileRocket",
     [](SceneObject& object) {
         BuildProjectile<ExplosiveProjectile>(object, {0.4f, 0.12f})->m_HasGravity = false;
         object.Add<Sprite>(Drawing("effects/rocket"), DrawOrder::Effects);
         AddTrail(object, Trail::Smoke, 90, 0.2f, 0.6f, Color::Hex(0xe8e4dc, 0.7f), Color::Hex(0x9fb0be, 0));
         AddTrail(object, Trail::Glow, 60, 0.25f, 0.05f, Color::Hex(0xffc15a), Color::Hex(0xff5a1f, 0));
     }},
    {"ProjectileHealingGrenade",
     [](SceneObject& object) {
         const auto projectile = BuildProjectile<HealingProjectile>(object, {0.16f, 0.12f});
         projectile->m_ExplosionTemplateName = "HealExplosion";
         projectile->m_ExplosionSounds = "GasBlastSound";
         object.Add<Sprite>(Drawing("effects/shell"), DrawOrder::Effects)->SetTint(Color::Hex(0x43d17a));
         AddTrail(object, Trail::Glow, 40, 0.1f, 0.2f, Color::Hex(0x43d17a, 0.7f), Color::Hex(0xbfffd6, 0));
     }},
    {"ProjectileFlame",
     [](SceneObject& object) {
         object.Add<Body>()->SetMass(Mass);
         object.Add<CircleCollider>(0.25f, Vec2{}, ColliderKind::Trigger);
         object.Add<FlameProjectile>()->m_HasGravity = false;
         AddTrail(object, Trail::Glow, 40, 0.35f, 0.9f, Color::Hex(0xffc15a, 0.9f), Color::Hex(0xff3a12, 0));
     }},
    {"A10Bullet",
     [](SceneObject& object) {
         BuildProjectile<ExplosiveProjectile>(object, {0.3f, 0.08f})->m_HasGravity = false;
         const auto tracer = AddThickLine(object, {-1.6f, 0}, {}, 0.07f);
         tracer->SetTint(Color::Hex(0xffe08a));
         tracer->SetRimWidth(0);
     }},
};
}
}
