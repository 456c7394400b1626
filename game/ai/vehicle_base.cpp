#include "game/ai/vehicle_base.h"

#include "engine/core/time.h"
#include "engine/drawing/sprite.h"
#include "engine/physics/body.h"
#include "game/ai/air_drop.h"
#include "game/battle/in_game_pool_manager.h"
#include "game/battle/vfx_generator.h"
#include "game/characters/shared_death.h"
#include "game/player/player_camera_controller.h"
#include "game/weapons/weapon_base.h"

namespace Korvane {
using Weapon::WeaponBase;

namespace {
constexpr float BurningSeconds = 5;    // from the destruction, which hides the vehicle, until its object is removed

/// Moves the weapon's muzzle to the weapon's origin, which is at the end of the vehicle's barrel, so that the muzzle flash appears there.
/// The weapon's picture moves with it, but is hidden.
void MoveMuzzleToOrigin(WeaponBase& weapon)
{
    const auto muzzle = weapon.Object().Find("Sprite/Muzzle");
    if (!muzzle)
        return;
    const Vec2 offsetInParent = muzzle->LocalPosition();
    muzzle->Parent()->SetLocalPosition(offsetInParent * -1);
}
}

void VehicleBase::OnCreate()
{
    BaseCharacterController::OnCreate();
    m_AirDrop = Get<AirDrop>();
    Receive("SyncFlip", &VehicleBase::SyncFlip, From::Master);
    Receive("SyncDead", &VehicleBase::SyncDead, From::Master);
}

/// Prepares the vehicle to fight, at the start of each life.
void VehicleBase::BeginCombat()
{
    Body().SetKinematic(!HasControl());
    m_TrackTarget = HasControl();
    m_Gunnery.RestartFirstShotDelay();
}

void VehicleBase::OnReinitialize()
{
    EnableSpriteRenderers();
    BeginCombat();
}

/// Creates the built-in weapon. The master must call this after each spawn, because the weapon is destroyed when the vehicle is.
WeaponBase& VehicleBase::GenerateEmbeddedWeapon()
{
    auto& weapon = WeaponBase::Create(m_EmbeddedWeapon, m_WeaponHolder->Position());
    PickupWeapon(weapon);    // mounts it on this machine
    constexpr bool asCurrentWeapon = true;
    weapon.BroadcastOwner(asCurrentWeapon);    // mounts it on the other machines
    return weapon;
}

void VehicleBase::DestroyEmbeddedWeapon()
{
    const auto weapon = m_CurrentWeapon;
    m_CurrentWeapon = nullptr;
    if (weapon)
        weapon->DestroyImmediate();
}

/// Hides the sprites of the built-in weapon, because the vehicle's own drawing already has a gun.
void VehicleBase::OnWeaponPickUp(WeaponBase& weapon)
{
    for (const auto& part : weapon.Object().AllInChildren<Sprite>())
        part->SetVisible(false);
    MoveMuzzleToOrigin(weapon);    // the origin of a built-in weapon is at the end of the gun
}

bool VehicleBase::IsReadyOnMaster() const
{
    const bool isInAir = m_AirDrop && m_AirDrop->AirDropping();
    return IsMaster() && m_TrackTarget && !isInAir;
}

void VehicleBase::OnFrame()
{
    if (!IsMaster())
        TurnGun();
    else if (IsReadyOnMaster())
        Fight();
}

/// Fires if the target is in range, and turns the gun a step towards the target. Returns false if there is nothing to turn the gun to.
bool VehicleBase::Fight()
{
    constexpr auto highestTarget = FlightLevel::Aircraft;    // the gun shoots at everything, on the ground and in the air
    m_Gunnery.UpdateTarget(highestTarget);
    const auto& target = m_Gunnery.Target();
    if (!target.Object)
        return false;
    const bool isInRange = GetDistance(target.Object->Position()) <= ActualAttackDistance();
    // Without opponents, the target is the place to which the team advances. Once the vehicle is there, the gun has nothing to do.
    if (isInRange && !target.CanBeShot())
        return false;
    if (isInRange)
        m_Gunnery.AimAndFire();
    else
        m_Gunnery.RestartFirstShotDelay();
    m_GunAngle = GetGunAngle(target.Object->Position() + Vec2{0, AimHeight()});
    TurnGun();
    return true;
}

/// Returns the angle of the gun for a shot at this point, in degrees above the horizon. Beyond 90 degrees, the gun points backwards.
float VehicleBase::GetGunAngle(Vec2 target) const
{
    const Vec2 toTarget = target - m_Gun->Position();
    // A vehicle that can turn round always faces its target.
    const float distanceAhead = m_CanFlip ? std::abs(toTarget.x) : toTarget.x * m_MeshRoot->Right().x;
    const float angle = std::atan2(toTarget.y, distanceAhead);
    // The barrel is above the gun's pivot. So the gun must point a little lower, or its shots would pass above the target.
    const float lowering = GetBarrelLowering(toTarget.Length());
    const bool pointsBackwards = distanceAhead < 0;    // then a larger angle is lower
    return (pointsBackwards ? angle + lowering : angle - lowering) * ToDegrees;
}

/// Returns the angle in radians by which the gun must point lower, because its barrel is above its pivot.
float VehicleBase::GetBarrelLowering(float targetDistance) const
{
    const float barrelHeight = m_WeaponHolder->LocalPosition().y * m_Gun->Scale().y;
    const float sine = barrelHeight / std::max(targetDistance, 0.1f);
    return std::asin(std::clamp(sine, -0.5f, 0.5f));    // the limits only matter for very near targets
}

/// Turns the gun a step towards its wanted angle. A gun that points backwards is mirrored, so that it isn't drawn upside down.
void VehicleBase::TurnGun() const
{
    const bool pointsBackwards = std::abs(m_GunAngle) > 90;
    const Turn wantedRotation = pointsBackwards ? Mirrored * Turn{180 - m_GunAngle} : Turn{m_GunAngle};
    const float stepShare = std::min(m_GunRotatingSpeed * Time::Delta(), 1.0f);
    m_Gun->SetLocalRotation(Lerp(m_Gun->LocalRotation(), wantedRotation, stepShare));
}

/// Turns the vehicle itself to the target, if it can turn round. The master chooses the side, and each machine shows it.
void VehicleBase::OnLateFrame()
{
    if (!m_CanFlip || Health().Dead())
        return;
    if (IsMaster() && m_TrackTarget && m_Gunnery.Target().Object)
        m_Gunnery.Face(m_Gunnery.IsTargetLeft());
    m_MeshRoot->SetRotation(m_Gunnery.FacesLeft() ? Mirrored : Turn{});
}

/// Called on the machine that controls the vehicle. Shows the destruction on all machines, and removes the vehicle a few seconds later.
void VehicleBase::OnDead(Weapon::DamageType, float)
{
    DestroyEmbeddedWeapon();
    Send("SyncDead", To::All);    // hides the vehicle and shows the explosion and the wreck
    m_TrackTarget = false;
    if (m_AirDrop && m_AirDrop->AirDropping())
        m_AirDrop->EndFlight();    // otherwise the destroyed vehicle would still land, and report it
    InGamePoolManager::Instance().DestroyFromNetworkAfter(Object(), BurningSeconds);
}

void VehicleBase::SyncDead()
{
    MarkAsDead(*this);
    DisableSpriteRenderers();
    PlayDeathEffects();
    PlayerCameraController::Instance().BigExplosionShake(Object().Position());
}

/// Shows the explosion and the wreck.
void VehicleBase::PlayDeathEffects()
{
    const Vec2 position = Object().Position();
    VFXGenerator::Instance().CreateMultipleExplosion(
        {.Position = position, .Count = 3, .Scale = 2, .RandomOffset = 3, .RepeatTime = 0.05f});
    if (m_DestroyedPrefabName.empty())
        return;    // this kind of vehicle leaves no wreck
    auto& pools = InGamePoolManager::Instance();
    auto& wreck = pools.Get(m_DestroyedPrefabName, position, m_MeshRoot->Rotation());
    if (m_WreckSeconds > 0)    // 0: the wreck stays until the end of the match
        pools.Return(wreck, m_WreckSeconds);
}
}
