#include "game/ai/stationary_vehicle_character_controller.h"

#include "engine/core/time.h"
#include "engine/drawing/sprite.h"
#include "engine/motion/animator.h"
#include "engine/physics/physics.h"
#include "game/battle/audio_manager.h"
#include "game/battle/in_game_pool_manager.h"
#include "game/battle/vfx_generator.h"
#include "game/player/player_camera_controller.h"

using namespace Korvane;
using Korvane::Weapon::WeaponBase;

namespace {
constexpr float AimHeight = 1.5f;             // units above the feet of its target
constexpr float FollowSpeed = 10;             // of a copy's gun
constexpr float ParachuteGravity = 0.1f;      // of the usual
constexpr float GroundReach = 0.25f;          // units below its feet
constexpr float WreckSeconds = 5;
constexpr float ParachuteBlend = 0.01f;       // seconds
}

void StationaryVehicleCharacterController::OnCreate()
{
    Base::OnCreate();
    Receive("SyncFlip", &StationaryVehicleCharacterController::SyncFlip, From::Master);
    Receive("SyncAirDrop", &StationaryVehicleCharacterController::SyncAirDrop, From::Master);
    Receive("SyncGrounded", &StationaryVehicleCharacterController::SyncGrounded, From::Master);
    Receive("SyncDead", &StationaryVehicleCharacterController::SyncDead, From::Master);
}

void StationaryVehicleCharacterController::BeginWatch()
{
    Body().SetKinematic(!HasControl());
    m_TrackTarget = HasControl();
    m_TimeForReadyAttack = 0;
}

void StationaryVehicleCharacterController::OnReinitialize()
{
    EnableSpriteRenderers();
    BeginWatch();
}

WeaponBase& StationaryVehicleCharacterController::GenerateEmbeddedWeapon()
{
    auto& weapon = WeaponBase::Create(m_EmbeddedWeapon, m_WeaponHolder->Position());
    PickupWeapon(weapon);
    weapon.BroadcastOwner(true);
    return weapon;
}

/// It is drawn as part of the gun; of the weapon's own picture only the flash is seen, at the gun's muzzle.
void StationaryVehicleCharacterController::OnWeaponPickUp(WeaponBase& weapon)
{
    for (const auto& part : weapon.Object().AllInChildren<Sprite>())
        part->SetVisible(false);
    const auto muzzle = weapon.Object().Find("Sprite/Muzzle");
    if (muzzle)
        weapon.Object().SetLocalPosition(muzzle->LocalPosition() * -1);
}

// Whom it shoots at.

void StationaryVehicleCharacterController::OnFrame()
{
    if (!IsMaster())
        return TurnGun(m_GunAngle, FollowSpeed);
    if (!m_TrackTarget || m_AirDropping)
        return;
    m_Target = AI::Target::Closest(*this);
    if (!m_Target.Place)
        return;
    if (GetDistance(m_Target.Place->Position()) <= m_AttackDistance)
        Attack();
    else
        m_TimeForReadyAttack = 0;
    const Vec2 way = m_Target.Place->Position().xy() + Vec2{0, AimHeight} - m_Gun->Position().xy();
    TurnGun(std::atan2(way.y, std::abs(way.x)) * ToDegrees, m_GunRotatingSpeed);
    m_GunAngle = m_Gun->LocalRotation().ToEuler().z;
}

void StationaryVehicleCharacterController::Attack()
{
    if (!m_Target.CanBeShot())
        return;
    m_TimeForReadyAttack += Time::Delta();
    if (m_TimeForReadyAttack >= m_PredelayTimeToAttack)
        FireCurrentWeapon();
}

/// Upwards from the horizon, to whichever side the body faces.
void StationaryVehicleCharacterController::TurnGun(float degrees, float speed) const
{
    m_Gun->SetLocalRotation(Slerp(m_Gun->LocalRotation(), Quat::Turn(degrees), std::min(speed * Time::Delta(), 1.0f)));
}

void StationaryVehicleCharacterController::OnLateFrame()
{
    if (!m_CanFlip || Health().Dead())
        return;
    if (IsMaster() && m_TrackTarget && m_Target.Place) {
        const bool left = m_Target.IsLeftOf(*this);
        if (std::exchange(m_SynchronizedFlip, left) != left)
            Send("SyncFlip", To::Others, left);
    }
    m_MeshRoot->SetRotation(m_SynchronizedFlip ? Quat::Euler({0, 180, 0}) : Quat());
}

// Its way down.

void StationaryVehicleCharacterController::SetAirDrop()
{
    m_AirDropping = true;
    Body().SetGravityScale(ParachuteGravity);
    Send("SyncAirDrop", To::All);
}

void StationaryVehicleCharacterController::SyncAirDrop()
{
    if (AudioManager::HasInstance())
        AudioManager::PlaySoundOneShot(Sound("CargoPlaneFlyBySound"));
    m_ParachuteAnimator->CrossFade("Deploy", ParachuteBlend);
}

void StationaryVehicleCharacterController::OnPhysicsStep()
{
    if (!m_AirDropping || !IsMaster())
        return;
    if (Object().Position().y <= m_LandingHeight || Physics::Ray(m_GroundCheck->Position().xy(), {0, -1}, GroundReach, m_WhatIsGround))
        Land();
}

void StationaryVehicleCharacterController::Land()
{
    m_AirDropping = false;
    m_LandingHeight = 0;
    Body().SetGravityScale(1);
    Send("SyncGrounded", To::All);
    m_OnGrounded.Raise(*this);
}

void StationaryVehicleCharacterController::SyncGrounded()
{
    const Vec3 position = Object().Position();
    if (const auto camera = PlayerCameraController::Instance())
        camera->SmallExplosionShake(position.xy());
    if (AudioManager::HasInstance())
        AudioManager::PlayDistanceSound(position, Sound("VehicleLandedSound"));
    m_ParachuteAnimator->CrossFade("Fold", ParachuteBlend);
}

// Its end.

void StationaryVehicleCharacterController::OnDead(Korvane::Weapon::DamageType, float)
{
    if (const auto weapon = std::exchange(m_CurrentWeapon, nullptr))
        weapon->DestroyImmediate();
    Send("SyncDead", To::All);
    m_TrackTarget = false;
    InGamePoolManager::Instance().DestroyFromNetworkAfter(Object(), WreckSeconds);
}

void StationaryVehicleCharacterController::SyncDead()
{
    DisableSpriteRenderers();
    const Vec3 position = Object().Position();
    VFXGenerator::Instance().CreateMultipleExplosion({.Position = position, .Count = 3, .Scale = 2, .RandomOffset = 3, .RepeatTime = 0.05f});
    if (const auto camera = PlayerCameraController::Instance())
        camera->BigExplosionShake(position.xy());
    if (!m_SpawnObjectOnDead.empty())
        InGamePoolManager::Instance().Get(m_SpawnObjectOnDead, position, Object().Rotation());
}
