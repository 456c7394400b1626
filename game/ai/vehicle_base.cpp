#include "game/ai/vehicle_base.h"

#include "engine/core/time.h"
#include "engine/drawing/sprite.h"
#include "engine/physics/body.h"
#include "game/ai/air_drop.h"
#include "game/battle/in_game_pool_manager.h"
#include "game/battle/vfx_generator.h"
#include "game/characters/shared_death.h"
#include "game/player/player_camera_controller.h"

namespace Korvane {
using Weapon::WeaponBase;

namespace {
constexpr float BurningSeconds = 5;    // until the dead is taken away
}

void VehicleBase::OnCreate()
{
    BaseCharacterController::OnCreate();
    m_AirDrop = Get<AirDrop>();
    Receive("SyncFlip", &VehicleBase::SyncFlip, From::Master);
    Receive("SyncDead", &VehicleBase::SyncDead, From::Master);
}

void VehicleBase::BeginWatch()
{
    Body().SetKinematic(!HasControl());
    m_TrackTarget = HasControl();
    m_Gunnery.LowerWeapon();
}

void VehicleBase::OnReinitialize()
{
    EnableSpriteRenderers();
    BeginWatch();
}

WeaponBase& VehicleBase::GenerateEmbeddedWeapon()
{
    auto& weapon = WeaponBase::Create(m_EmbeddedWeapon, m_WeaponHolder->Position());
    PickupWeapon(weapon);
    weapon.BroadcastOwner(true);
    return weapon;
}

/// It is drawn as part of the gun; of the weapon's own picture only the flash is seen, at the gun's muzzle.
void VehicleBase::OnWeaponPickUp(WeaponBase& weapon)
{
    for (const auto& part : weapon.Object().AllInChildren<Sprite>())
        part->SetVisible(false);
    if (const auto muzzle = weapon.Object().Find("Sprite/Muzzle"))
        muzzle->Parent()->SetLocalPosition(muzzle->LocalPosition() * -1);
}

// Whom it shoots at.

bool VehicleBase::IsActing() const { return IsMaster() && m_TrackTarget && !(m_AirDrop && m_AirDrop->AirDropping()); }

void VehicleBase::OnFrame()
{
    if (!IsMaster())
        TurnGun(m_GunAngle, m_GunRotatingSpeed);
    else if (IsActing())
        Fight();
}

bool VehicleBase::Fight()
{
    m_Gunnery.ChooseTarget(Flight::Aircraft);
    const auto& place = m_Gunnery.Target().Place;
    if (!place)
        return false;
    if (GetDistance(place->Position()) > ActualAttackDistance())
        m_Gunnery.LowerWeapon();
    else if (!m_Gunnery.AimAndFire())
        return false;
    const Vec2 way = place->Position() + Vec2{0, AimHeight()} - m_Gun->Position();
    // Who can turn has his target before him; the guns of the others reach behind them.
    const float ahead = m_CanFlip ? std::abs(way.x) : way.x * m_MeshRoot->Right().x;
    // The barrel lies above the gun's axis: level shots would pass over a soldier's head.
    const float barrel = m_WeaponHolder->LocalPosition().y * m_Gun->Scale().y;
    const float drop = std::asin(std::clamp(barrel / std::max(way.Length(), 0.1f), -0.5f, 0.5f));
    m_GunAngle = (std::atan2(way.y, ahead) - (ahead < 0 ? -drop : drop)) * ToDegrees;
    TurnGun(m_GunAngle, m_GunRotatingSpeed);
    return true;
}

/// Upwards from the horizon, to whichever side the body faces. Behind the body it is mirrored: it never lies on its back.
void VehicleBase::TurnGun(float degrees, float speed) const
{
    const Turn wanted = std::abs(degrees) > 90 ? Mirrored * Turn{180 - degrees} : Turn{degrees};
    m_Gun->SetLocalRotation(Lerp(m_Gun->LocalRotation(), wanted, std::min(speed * Time::Delta(), 1.0f)));
}

void VehicleBase::OnLateFrame()
{
    if (!m_CanFlip || Health().Dead())
        return;
    if (IsMaster() && m_TrackTarget && m_Gunnery.Target().Place)
        m_Gunnery.Face(m_Gunnery.IsTargetLeft());
    m_MeshRoot->SetRotation(m_Gunnery.FacesLeft() ? Mirrored : Turn{});
}

// Its end.

void VehicleBase::OnDead(Weapon::DamageType, float)
{
    if (const auto weapon = std::exchange(m_CurrentWeapon, nullptr))
        weapon->DestroyImmediate();
    Send("SyncDead", To::All);
    m_TrackTarget = false;
    if (m_AirDrop && m_AirDrop->AirDropping())
        m_AirDrop->End();
    InGamePoolManager::Instance().DestroyFromNetworkAfter(Object(), BurningSeconds);
}

void VehicleBase::SyncDead()
{
    LearnOfDeath(*this);
    DisableSpriteRenderers();
    ShowEnd();
    PlayerCameraController::Instance().BigExplosionShake(Object().Position());
}

void VehicleBase::ShowEnd()
{
    const Vec2 position = Object().Position();
    VFXGenerator::Instance().CreateMultipleExplosion(
        {.Position = position, .Count = 3, .Scale = 2, .RandomOffset = 3, .RepeatTime = 0.05f});
    if (m_DestroyedPrefabName.empty())
        return;
    auto& pools = InGamePoolManager::Instance();
    auto& wreck = pools.Get(m_DestroyedPrefabName, position, m_MeshRoot->Rotation());
    if (m_WreckSeconds > 0)
        pools.Return(wreck, m_WreckSeconds);
}
}
