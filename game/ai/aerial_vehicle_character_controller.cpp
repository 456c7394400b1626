#include "game/ai/aerial_vehicle_character_controller.h"

#include "engine/core/time.h"
#include "engine/physics/body.h"
#include "game/battle/in_game_pool_manager.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/characters/character_ui.h"
#include "game/frame/audio_manager.h"
#include "game/player/player_controller.h"
#include "game/weapons/weapon_base.h"

namespace Korvane {
using Weapon::WeaponBase;

namespace {
constexpr float UnitsPerSecondAtSpeed1 = 10;    // for `m_MoveSpeed` and `m_FloatSpeed`
constexpr Vec2 RetreatVelocity{-1, 5};          // units a second
// The share of the difference to the wanted value that the velocity gains in each physics step, and the tilt in each drawn frame.
constexpr float VelocityChangePerStep = 0.01f, TiltChangePerFrame = 0.03f;
// Machines other than the master: how fast the shown tilt approaches the received one, as a share of the remaining difference per second.
constexpr float RemoteTiltSpeed = 10;
constexpr float ExplosionScale = 2, ExplosionSeconds = 2;
}

void AerialVehicleCharacterController::OnCreate()
{
    VehicleBase::OnCreate();
    m_FlightLevel = FlightLevel::Aircraft;
}

void AerialVehicleCharacterController::OnReinitialize()
{
    VehicleBase::OnReinitialize();
    m_OnLeft.RemoveAll();    // the listeners of the previous flight
    m_Retreat = false;
    m_Movement = {};
}

/// Called when the gunship gets its built-in weapon. Shows the ammo from now on, and lets the gunship fly away after the last shot.
void AerialVehicleCharacterController::OnWeaponPickUp(WeaponBase& weapon)
{
    VehicleBase::OnWeaponPickUp(weapon);
    ShowAmmo(weapon);
    weapon.OnReloadFinish().Add(this, &AerialVehicleCharacterController::ShowAmmo);
    weapon.OnFire().Add(this, [this](WeaponBase& firedWeapon) {
        ShowAmmo(firedWeapon);
        if (firedWeapon.IsAmmoOut())
            Retreat();
    });
}

void AerialVehicleCharacterController::ShowAmmo(WeaponBase& weapon) { CharacterUI().SetAmmoText(weapon, AmmoTextFormat::CurrentAmmoOnly); }

/// Lets the gunship fight, or removes it when it has flown away. Only the master decides this; other machines show what it has sent.
void AerialVehicleCharacterController::OnFrame()
{
    if (!IsMaster()) {
        TurnGun();
        ShowReceivedTilt();
        return;
    }
    if (!IsReadyOnMaster())
        return;
    if (m_Retreat) {
        const float heightAbovePlayer = m_ReturnYPosition;
        const float endHeight = PlayerController::Instance()->Object().Position().y + heightAbovePlayer;
        if (Object().Position().y >= endHeight)
            Despawn();
        return;
    }
    const bool hasTarget = Fight();
    if (hasTarget && m_RotateRoot)
        UpdateTilt();
}

/// Tilts the gunship smoothly to the angle that the master has sent.
void AerialVehicleCharacterController::ShowReceivedTilt()
{
    const float changeShare = std::min(RemoteTiltSpeed * Time::Delta(), 1.0f);
    if (m_RotateRoot)
        m_RotateRoot->SetLocalRotation(Lerp(m_RotateRoot->LocalRotation(), Turn{m_RotateAngle}, changeShare));
}

/// Tilts the gunship towards the master's player if that player is far away, and levels it otherwise.
void AerialVehicleCharacterController::UpdateTilt()
{
    const Vec2 mastersPlayer = PlayerController::Instance()->Object().Position();
    const bool isPlayerFar = GetDistance(mastersPlayer) > m_HoverHorizontalThreshold;
    const bool isPlayerLeft = mastersPlayer.x < Object().Position().x;
    const float tiltToLeft = m_MaxRotateAngle, tiltToRight = m_MaxBackRotateAngle;    // degrees; `tiltToRight` is negative
    float wantedTilt = 0;
    if (isPlayerFar)
        wantedTilt = isPlayerLeft ? tiltToLeft : tiltToRight;
    m_RotateAngle = Lerp(m_RotateAngle, wantedTilt, TiltChangePerFrame);    // faster at a higher frame rate, but it's only for show
    m_RotateRoot->SetRotation(Turn{m_RotateAngle});
}

void AerialVehicleCharacterController::OnPhysicsStep()
{
    const auto& target = m_Gunnery.Target().Object;
    if (!IsReadyOnMaster() || !target)
        return;
    m_Movement = m_Movement + (GetWantedVelocity(target->Position()) - m_Movement) * VelocityChangePerStep;
    Body().SetVelocity(m_Movement);
}

/// The gunship follows the master's player if that player is far away, but not while its target is in range. After `Retreat`, it flies
/// away.
Vec2 AerialVehicleCharacterController::GetWantedVelocity(Vec2 target) const
{
    if (m_Retreat)
        return RetreatVelocity;
    const Vec2 position = Object().Position();
    const Vec2 mastersPlayer = PlayerController::Instance()->Object().Position();
    const bool isTargetInRange = GetDistance(target) <= m_Gunnery.m_AttackDistance;
    const bool isPlayerFar = GetDistance(mastersPlayer) > m_HoverHorizontalThreshold;
    float horizontalSpeed = 0;
    if (isPlayerFar && !isTargetInRange)
        horizontalSpeed = mastersPlayer.x < position.x ? -m_MoveSpeed : m_MoveSpeed;
    const bool isTooHigh = position.y - mastersPlayer.y > m_HoverVerticalThreshold;
    const float verticalSpeed = isTooHigh ? -m_FloatSpeed : m_FloatSpeed;    // never 0, so the gunship floats up and down
    return Vec2{horizontalSpeed, verticalSpeed} * UnitsPerSecondAtSpeed1;
}

/// Removes the gunship from the match on all machines. This doesn't count as a death.
void AerialVehicleCharacterController::Despawn()
{
    m_TrackTarget = false;
    m_OnLeft.Raise();                 // the gunship has left the match
    Health().OnDead().RemoveAll();    // the pool reuses the gunship; its next flight adds new listeners
    InGameUnitManager::Instance().Remove(this);
    DestroyEmbeddedWeapon();
    constexpr float delay = 0;
    InGamePoolManager::Instance().DestroyFromNetworkAfter(Object(), delay);    // returns the gunship to the pool on all machines
}

/// Shows one big explosion where the gunship was shot down.
void AerialVehicleCharacterController::PlayDeathEffects()
{
    const Vec2 position = Object().Position();
    AudioManager::PlayDistanceExplosionSound(position);    // the farther away, the quieter
    auto& pools = InGamePoolManager::Instance();
    auto& explosion = pools.Get("Explosion", position);
    explosion.SetLocalScale(ExplosionScale);
    pools.Return(explosion, ExplosionSeconds);    // when the explosion is over
}

void AerialVehicleCharacterController::WriteState(StateWriter& state)
{
    state.Write(m_RotateAngle);
    state.Write(m_CurrentWeapon ? m_CurrentWeapon->m_CurrentAmmoInClip : 0);
    VehicleBase::WriteState(state);
}

/// Stores and shows what the master has sent with `WriteState`, in the same order.
void AerialVehicleCharacterController::ReadState(StateReader& state)
{
    m_RotateAngle = state.Read<float>();    // the tilt
    const int ammoInClip = state.Read<int>();
    if (m_CurrentWeapon) {
        m_CurrentWeapon->m_CurrentAmmoInClip = ammoInClip;
        ShowAmmo(*m_CurrentWeapon);
    }
    VehicleBase::ReadState(state);
}
}
