#include "game/weapons/close_air_support.h"

#include "engine/core/time.h"
#include "engine/room/network_objects.h"
#include "engine/sound/audio_source.h"
#include "game/player/player_camera_controller.h"
#include "game/player/player_controller.h"
#include "game/weapons/projectile.h"

namespace Korvane::Weapon {
namespace {
constexpr int BulletsInClip = 10;
constexpr float FirstImpact = 5, ImpactGap = 1;    // units before the player, and between two rounds
constexpr float LeavingSeconds = 5;                // after the last round
}

void CloseAirSupport::OnCreate() { Receive("SyncCloseAirSupportVFX", &CloseAirSupport::SyncCloseAirSupportVFX, From::Master); }

void CloseAirSupport::OnEnable() { m_Firing = false; }

void CloseAirSupport::OnFrame()
{
    if (!IsMaster())
        return;
    const auto player = PlayerController::Instance();
    if (player && !m_Firing && player->Object().Position().x - Object().Position().x <= m_AttackDistance) {
        m_Firing = true;
        Send("SyncCloseAirSupportVFX", To::All);
        Start(CoAttack(player->Object().Position() + Vec2{FirstImpact, 0}));
    }
    Object().SetPosition(Object().Position() + Object().Right() * (m_MoveSpeed * Time::Delta()));
}

Routine CloseAirSupport::CoAttack(Vec2 attackPoint)
{
    for (int i = 0; i < BulletsInClip; ++i) {
        const Vec2 way = attackPoint + Vec2{ImpactGap * static_cast<float>(i), 0} - Object().Position();
        const auto player = PlayerController::Instance();
        LaunchWithoutWeapon(m_BulletTemplateName, *m_ShootPoint, {player ? player->ViewId() : 0, m_Damage, m_ExplosiveRadius, m_HitMask},
                            way.Normalized() * m_ProjectileLaunchSpeed);
        co_await Seconds(m_FireRate);
    }
    co_await Seconds(LeavingSeconds);
    NetworkObjects::Destroy(Object());
}

void CloseAirSupport::SyncCloseAirSupportVFX()
{
    PlayerCameraController::Instance().BigExplosionShake(Object().Position());
    Get<AudioSource>()->PlayOneShot(m_FireSound);
}
}
