#include "game/weapons/explosion_behaviour.h"

#include "engine/core/random.h"
#include "engine/physics/body.h"
#include "engine/physics/layers.h"
#include "game/battle/vfx_generator.h"
#include "game/player/player_camera_controller.h"
#include "game/player/player_controller.h"
#include "game/weapons/damage_giver.h"
#include "game/weapons/projectile.h"

namespace Korvane::Weapon {
void BaseExplosionBehaviour::OnCreate() { Receive("ExplodeVFX", &BaseExplosionBehaviour::ExplodeVFX, From::Master); }

/// On the master: lets the missile or bomb explode, once in each of its flights. All machines show the explosion.
void BaseExplosionBehaviour::Explode()
{
    if (!IsMaster() || m_Exploded)
        return;
    m_Exploded = true;
    Send("ExplodeVFX", To::All, Object().Position());
    OnExplode();
    // The listeners are removed before they are called: one of them may return the missile to its pool, and its next flight adds new ones.
    const auto listeners = m_OnExploded;
    m_OnExploded.RemoveAll();
    listeners.Raise();
}

/// Shows the explosion. `position` is that on the master: on the other machines, the missile hasn't got there yet.
void BaseExplosionBehaviour::ExplodeVFX(Vec2 position)
{
    VFXGenerator::Instance().CreateMultipleExplosion({.Position = position, .Scale = m_EffectScale});
    PlayerCameraController::Instance().BigExplosionShake(position);
}

/// Damages all targets in the radius. The kills raise the score of the match, but count for no single player.
void ExplosionBehaviour::OnExplode()
{
    constexpr int nobody = 0;
    const Blast blast{.AttackerViewID = nobody, .Damage = m_Damage, .Radius = Radius, .HitMask = m_HitMask};
    const auto damagedTargets = blast.DamageTargets(Object().Position());
    KillReport report;
    for (const auto& target : damagedTargets) {
        // Unlike with other explosions, an enemy's vehicle counts as a kill here, not as a destroyed object.
        const bool countsAsKill = target->Object().Layer() == Layers::Index("Enemy");
        report.AddIfDead(*target, countsAsKill);
    }
    constexpr int noWeapon = 0;
    report.Raise(nobody, noWeapon, WeaponType::ExplosiveBarrel);
}

/// Scatters bomblets, which do the damage. They keep a share of the bomb's speed, and each gets a random speed in addition.
void ClusterExplosionBehaviour::OnExplode()
{
    constexpr int bombletCount = 10;
    constexpr float keptSpeedShare = 0.5f;            // of the bomb's speed
    constexpr float maxScatterSpeed = 15;             // units a second
    constexpr float maxScatterSpeedToLeft = 22.5f;    // higher, because the bomb's own speed carries the bomblets to the right
    const Vec2 keptVelocity = Get<Body>()->Velocity() * keptSpeedShare;
    const auto player = PlayerController::Instance();
    const int attackerViewID = player ? player->ViewId() : 0;    // the master's player gets the credit for the kills
    const Blast blast{.AttackerViewID = attackerViewID, .Damage = m_Damage, .Radius = Radius, .HitMask = m_HitMask};
    for (int i = 0; i < bombletCount; ++i) {
        const Vec2 scatter{Random::Float(-maxScatterSpeedToLeft, maxScatterSpeed), Random::Float(-maxScatterSpeed, maxScatterSpeed)};
        LaunchWithoutWeapon("ProjectileGrenade", Object(), blast, keptVelocity + scatter);
    }
}
}
