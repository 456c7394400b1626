#include "game/weapons/close_air_support.h"

#include "engine/core/time.h"
#include "engine/room/network_objects.h"
#include "engine/sound/audio_source.h"
#include "game/player/player_camera_controller.h"
#include "game/player/player_controller.h"
#include "game/weapons/projectile.h"

namespace Korvane::Weapon {
namespace {
constexpr int RoundsInBurst = 10;
constexpr float FirstImpactDistance = 5;    // units in front of the player
constexpr float ImpactSpacing = 1;          // units between the impacts of two rounds
constexpr float RemovalDelay = 5;           // seconds after the last round
}

void CloseAirSupport::OnCreate() { Receive("SyncCloseAirSupportVFX", &CloseAirSupport::SyncCloseAirSupportVFX, From::Master); }

void CloseAirSupport::OnEnable() { m_Firing = false; }

/// On the master: flies straight ahead, and fires one burst when the master's player is near enough.
void CloseAirSupport::OnFrame()
{
    if (!IsMaster())
        return;
    const auto player = PlayerController::Instance();
    if (player && !m_Firing) {
        // The aircraft comes from the left, so the player is on the right of it.
        const float distanceAhead = player->Object().Position().x - Object().Position().x;
        if (distanceAhead <= m_AttackDistance) {
            m_Firing = true;
            Send("SyncCloseAirSupportVFX", To::All);    // plays the sound of the gun and shakes the camera
            Start(CoAttack(player->Object().Position() + Vec2{FirstImpactDistance, 0}));
        }
    }
    Object().SetPosition(Object().Position() + Object().Right() * (m_MoveSpeed * Time::Delta()));
}

/// Fires the burst. `attackPoint`: where the first round hits.
Routine CloseAirSupport::CoAttack(Vec2 attackPoint)
{
    for (int i = 0; i < RoundsInBurst; ++i) {    // each round hits a little farther ahead than the one before
        const Vec2 impactPoint = attackPoint + Vec2{ImpactSpacing * static_cast<float>(i), 0};
        const Vec2 direction = (impactPoint - Object().Position()).Normalized();
        const auto player = PlayerController::Instance();
        const int attackerViewID = player ? player->ViewId() : 0;    // the master's player gets the credit for the kills
        const Blast blast{.AttackerViewID = attackerViewID, .Damage = m_Damage, .Radius = m_ExplosiveRadius, .HitMask = m_HitMask};
        LaunchWithoutWeapon(m_BulletTemplateName, *m_ShootPoint, blast, direction * m_ProjectileLaunchSpeed);
        co_await Seconds(m_FireRate);    // the time between two rounds
    }
    co_await Seconds(RemovalDelay);
    NetworkObjects::Destroy(Object());
}

void CloseAirSupport::SyncCloseAirSupportVFX()
{
    PlayerCameraController::Instance().BigExplosionShake(Object().Position());
    Get<AudioSource>()->PlayOneShot(m_FireSound);
}
}
