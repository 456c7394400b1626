// Templates of grenades, mines, burning ground, missiles and the attack plane.

#include "content/templates/smoke.h"
#include "engine/drawing/sprite.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/layers.h"
#include "engine/scene/template.h"
#include "engine/sound/audio_source.h"
#include "game/online/sync_transform.h"
#include "game/scenery/grounded_fire.h"
#include "game/weapons/close_air_support.h"
#include "game/weapons/guided_missile.h"
#include "game/weapons/proximity_mine.h"
#include "game/weapons/throwing_grenade.h"
#include "game/weapons/weapon_mask.h"

namespace Korvane {
using namespace Weapon;

namespace {
constexpr float ExplosiveScale = 0.42f;    // size of grenades and mines; 1 is the size of their icons

/// Builds what grenades and mines have in common: a body that falls to the ground and doesn't collide with characters. The caller adds the
/// collider.
void BuildExplosive(SceneObject& object, const Drawing& picture)
{
    object.SetLayer(Layers::Index("Debris"));
    object.SetLocalScale(ExplosiveScale);
    object.Add<Body>()->SetMass(1);
    object.Add<Multiplayer::SyncTransform>();
    object.Add<Sprite>(picture, DrawOrder::Effects);
}

/// Whom a grenade harms, stuns or heals.
enum class Affects : uint8_t { Enemies, PlayersAndAllies };

/// Returns the template of a thrown grenade. `Kind` is the component that makes it explode.
template <class Kind>
Template GrenadeTemplate(const char* name, const char* picture, Affects affects = Affects::Enemies)
{
    return Template(name, [picture, affects](SceneObject& grenade) {
        BuildExplosive(grenade, Drawing(picture));
        grenade.Get<Body>()->SetAngularDrag(4);
        grenade.Add<CircleCollider>(0.25f)->m_Friction = 0.8f;
        // `PlayerMask` contains what players can hit, `AllyHealMask` whom they can heal.
        const uint32_t hitMask = affects == Affects::Enemies ? WeaponMask::PlayerMask() : WeaponMask::AllyHealMask();
        grenade.Add<Kind>()->m_Blast.HitMask = hitMask;
    });
}

/// Builds a mine, which stays where it falls. `Kind` is the component that makes it explode.
template <class Kind>
Ref<Kind> BuildMine(SceneObject& mine, const char* picture)
{
    const Drawing drawing(picture);
    BuildExplosive(mine, drawing);
    mine.Get<Body>()->SetFixedRotation(true);
    mine.Add<BoxCollider>(drawing.Bounds().Size(), drawing.Bounds().Center())->m_Friction = 1;
    const auto explosive = mine.Add<Kind>();
    explosive->m_Blast.HitMask = WeaponMask::PlayerMask();    // harms enemies and barrels, but no players or allies
    return explosive;
}

/// Builds a missile that flies to a chosen position. `Warhead` is the component that makes it explode.
template <class Warhead>
Ref<GuidedMissile> BuildMissile(SceneObject& missile, float scale)
{
    missile.SetLayer(Layers::Index("AllyProjectile"));
    missile.SetLocalScale(scale);
    missile.Add<Body>()->SetGravityScale(0);    // `GuidedMissile` steers it
    missile.Add<BoxCollider>(Vec2{0.4f, 0.12f});
    missile.Add<Multiplayer::SyncTransform>();
    missile.Add<Sprite>(Drawing("effects/rocket"), DrawOrder::Effects);
    AddSmoke(missile, {.Burst = NoBurst,
                       .Rate = 80,
                       .Life = {0.5f, 1.1f},    // shortest and longest, in seconds
                       .Speed = {0, 0.3f},      // lowest and highest, in units per second
                       .Size = {0.35f, 1},      // at the start and at the end
                       .StartColor = Color::Hex(0xe8e4dc, 0.6f),
                       .EndColor = Color::Hex(0x9fb0be, 0)});
    // The flame behind the missile.
    missile.Add<Particles>(ParticleStyle{.Burst = NoBurst,
                                         .Rate = 90,
                                         .Life = {0.08f, 0.16f},
                                         .Speed = {0, 0.4f},
                                         .Size = {0.6f, 0.1f},
                                         .StartColor = Color::Hex(0xffc15a),
                                         .EndColor = Color::Hex(0xff5a1f, 0),
                                         .Glows = true});
    missile.Add<Warhead>()->m_HitMask = WeaponMask::PlayerMask();    // harms enemies and barrels, but no players or allies
    return missile.Add<GuidedMissile>();
}

/// Builds the plane that flies over the battlefield and fires at the ground.
void BuildAttackPlane(SceneObject& plane)
{
    const Drawing drawing("vehicles/attack_plane");
    plane.Add<Sprite>(drawing, DrawOrder::Effects);
    plane.Add<AudioSource>();
    plane.Add<Multiplayer::SyncTransform>();
    const auto support = plane.Add<CloseAirSupport>();
    auto& muzzle = plane.AddChild("ShootPoint");
    muzzle.SetLocalPosition(drawing.Point("muzzle").value_or(Vec2{}));
    support->m_ShootPoint = muzzle;
    support->m_HitMask = WeaponMask::PlayerMask();    // harms enemies and barrels, but no players or allies
    support->m_FireSound = Sound("AirStrikeSound");
}

const Template Templates[] = {
    GrenadeTemplate<ThrowingExplosiveGrenade>("ThrowingExplosiveGrenade", "icons/frag"),
    GrenadeTemplate<ThrowingFlameGrenade>("ThrowingFlameGrenade", "icons/incendiary"),
    GrenadeTemplate<ThrowingStunGrenade>("ThrowingStunGrenade", "icons/flashbang"),
    GrenadeTemplate<ThrowingHealingGrenade>("ThrowingHealingGrenade", "icons/nanohealinggrenade", Affects::PlayersAndAllies),
    {"Claymore", [](SceneObject& o) { BuildMine<ProximityMine>(o, "icons/claymore"); }},
    {"AntiTankMine", [](SceneObject& o) { BuildMine<ProximityMine>(o, "icons/antitankmine")->m_DetectTypes = {HealthType::Vehicle}; }},
    {"BouncingBetty", [](SceneObject& o) { BuildMine<BouncingBetty>(o, "icons/bouncingbetty")->m_JumpSound = Sound("JumpSound"); }},
    {"BouncingBettyIncendiary",
     [](SceneObject& o) { BuildMine<BouncingBettyIncendiary>(o, "icons/bouncingbettyincendiary")->m_JumpSound = Sound("JumpSound"); }},
    {"GroundedFire", [](SceneObject& o) { o.Add<GroundedFire>(); }},    // without a drawing: the template "FlameExplosion" shows the flames
    {"CruiseMissile", [](SceneObject& o) { BuildMissile<ExplosionBehaviour>(o, 3); }},
    {"ClusterBomb", [](SceneObject& o) { BuildMissile<ClusterExplosionBehaviour>(o, 2.4f)->m_DetonateNearByDestination = true; }},
    {"A10", BuildAttackPlane},
};
}
}
