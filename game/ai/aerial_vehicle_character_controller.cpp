#include "game/ai/aerial_vehicle_character_controller.h"

#include "engine/core/time.h"
#include "engine/physics/body.h"
#include "game/battle/in_game_pool_manager.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/characters/character_ui.h"
#include "game/frame/audio_manager.h"
#include "game/player/player_controller.h"

namespace Korvane {
using Weapon::WeaponBase;

namespace {
constexpr float SpeedOfFullMove = 10;     // units a second, if `m_MoveSpeed` or `m_FloatSpeed` is 1
constexpr Vec2 RetreatVelocity{-1, 5};    // units a second
// Velocity and tilt change smoothly: by a share of the difference to the wanted value, in each physics step or frame.
constexpr float VelocityChangeShare = 0.01f, TiltChangeShare = 0.03f;
// On other machines, the tilt changes in each frame by this number times the frame's seconds, as a share of the difference.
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

/// On the master, lets the gunship fight, or removes it when it has flown away. Other machines only show its gun and its tilt.
void AerialVehicleCharacterController::OnFrame()
{
    if (!IsMaster()) {
        VehicleBase::OnFrame();    // turns the gun as the master has sent
        const float changeShare = std::min(RemoteTiltSpeed * Time::Delta(), 1.0f);
        if (m_RotateRoot)    // the part that tilts; `m_RotateAngle` is the tilt that the master has sent
            m_RotateRoot->SetLocalRotation(Lerp(m_RotateRoot->LocalRotation(), Turn{m_RotateAngle}, changeShare));
        return;
    }
    if (!IsActing())
        return;
    if (m_Retreat) {
        const float endHeight = PlayerController::Instance()->Object().Position().y + m_ReturnYPosition;
        if (Object().Position().y >= endHeight)
            Despawn();
        return;
    }
    const bool hasTarget = Fight();
    if (hasTarget && m_RotateRoot)
        UpdateTilt();
}

/// Tilts the gunship while the player is farther away than `m_HoverHorizontalThreshold`, and levels it otherwise. So it is also tilted when
/// it hovers far from the player because a target is in range.
void AerialVehicleCharacterController::UpdateTilt()
{
    const Vec2 playerPosition = PlayerController::Instance()->Object().Position();
    const bool fliesToPlayer = GetDistance(playerPosition) > m_HoverHorizontalThreshold;
    const bool isPlayerLeft = playerPosition.x < Object().Position().x;
    // `m_MaxRotateAngle` is for flights to the left, `m_MaxBackRotateAngle` for flights to the right.
    const float flightTilt = isPlayerLeft ? m_MaxRotateAngle : m_MaxBackRotateAngle;
    const float wantedTilt = fliesToPlayer ? flightTilt : 0;
    m_RotateAngle = Lerp(m_RotateAngle, wantedTilt, TiltChangeShare);
    m_RotateRoot->SetRotation(Turn{m_RotateAngle});
}

void AerialVehicleCharacterController::OnPhysicsStep()
{
    if (!IsActing() || !m_Gunnery.Target().Object)
        return;
    m_Movement = m_Movement + (GetWantedVelocity() - m_Movement) * VelocityChangeShare;
    Body().SetVelocity(m_Movement);
}

/// Returns the velocity that keeps the gunship at its height above the player and, while no target is in range, brings it nearer. After
/// `Retreat`, returns the velocity with which it flies away.
Vec2 AerialVehicleCharacterController::GetWantedVelocity() const
{
    if (m_Retreat)
        return RetreatVelocity;
    const Vec2 position = Object().Position();
    const Vec2 playerPosition = PlayerController::Instance()->Object().Position();
    const bool isTargetInRange = GetDistance(m_Gunnery.Target().Object->Position()) <= m_Gunnery.m_AttackDistance;
    const bool fliesToPlayer = !isTargetInRange && GetDistance(playerPosition) > m_HoverHorizontalThreshold;
    const float horizontalDirection = playerPosition.x < position.x ? -1.0f : 1.0f;
    // Never 0: at its height, the gunship floats gently up and down.
    const float verticalDirection = position.y - playerPosition.y > m_HoverVerticalThreshold ? -1.0f : 1.0f;
    const float horizontalSpeed = fliesToPlayer ? m_MoveSpeed * horizontalDirection : 0;
    return Vec2{horizontalSpeed, m_FloatSpeed * verticalDirection} * SpeedOfFullMove;
}

/// Removes the gunship from the match on all machines. This doesn't count as a death.
void AerialVehicleCharacterController::Despawn()
{
    m_TrackTarget = false;            // it no longer looks for opponents
    m_OnLeft.Raise();                 // the gunship has left the match
    Health().OnDead().RemoveAll();    // the pool reuses the gunship; its next flight adds new listeners
    std::erase(InGameUnitManager::Instance().GetSpawnedUnits(m_UnitTeam), Ref<BaseCharacterController>(*this));
    const auto weapon = m_CurrentWeapon;
    m_CurrentWeapon = nullptr;
    if (weapon)
        weapon->DestroyImmediate();
    constexpr float immediately = 0;
    InGamePoolManager::Instance().DestroyFromNetworkAfter(Object(), immediately);
}

/// Shows one big explosion where the gunship was shot down.
void AerialVehicleCharacterController::PlayDeathEffects()
{
    const Vec2 position = Object().Position();
    AudioManager::PlayDistanceExplosionSound(position);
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
    m_RotateAngle = state.Read<float>();
    const int ammoInClip = state.Read<int>();
    if (m_CurrentWeapon) {
        m_CurrentWeapon->m_CurrentAmmoInClip = ammoInClip;
        ShowAmmo(*m_CurrentWeapon);
    }
    VehicleBase::ReadState(state);
}
}
