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

void BaseExplosionBehaviour::Explode()
{
    if (!IsMaster() || std::exchange(m_Exploded, true))
        return;
    Send("ExplodeVFX", To::All, Object().Position());
    OnExplode();
    const auto listeners = std::exchange(m_OnExploded, {});
    listeners.Raise();
}

/// `position`: where the master has it. Copies are still on their way there.
void BaseExplosionBehaviour::ExplodeVFX(Vec2 position)
{
    VFXGenerator::Instance().CreateMultipleExplosion({.Position = position, .Scale = m_EffectScale});
    PlayerCameraController::Instance().BigExplosionShake(position);
}

void ExplosionBehaviour::OnExplode()
{
    KillReport report;
    for (const auto& target : Blast{0, m_Damage, Radius, m_HitMask}.Hurt(Object().Position()))
        report.AddIfDead(*target, target->Object().Layer() == Layers::Index("Enemy"));
    report.Raise(0, 0, WeaponType::ExplosiveBarrel);
}

void ClusterExplosionBehaviour::OnExplode()
{
    constexpr int Bomblets = 10;
    constexpr float KeptSpeed = 0.5f, Spread = 15, MostBackwards = 22.5f;    // the last two are units a second
    const Vec2 velocity = Get<Body>()->Velocity() * KeptSpeed;
    const auto player = PlayerController::Instance();
    for (int i = 0; i < Bomblets; ++i) {
        LaunchWithoutWeapon("ProjectileGrenade", Object(), {player ? player->ViewId() : 0, m_Damage, Radius, m_HitMask},
                            velocity + Vec2{Random::Float(-MostBackwards, Spread), Random::Float(-Spread, Spread)});
    }
}
}
