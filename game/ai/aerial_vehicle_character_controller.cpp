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
constexpr float SpeedOfFullMove = 10;                    // units a second
constexpr Vec2 RetreatVelocity{-1, 5};                   // units a second
constexpr float Inertia = 0.01f, LeanInertia = 0.03f;    // share of the way to what it wants, in each step or frame
constexpr float FollowSpeed = 10;                        // of a copy's lean
constexpr float ExplosionScale = 2, ExplosionSeconds = 2;
}

void AerialVehicleCharacterController::OnCreate()
{
    VehicleBase::OnCreate();
    m_Flight = Flight::Aircraft;
}

void AerialVehicleCharacterController::OnReinitialize()
{
    VehicleBase::OnReinitialize();
    m_OnLeft.RemoveAll();    // the last flight's
    m_Retreat = false;
    m_Movement = {};
}

void AerialVehicleCharacterController::OnWeaponPickUp(WeaponBase& weapon)
{
    VehicleBase::OnWeaponPickUp(weapon);
    ShowRounds(weapon);
    weapon.OnReloadFinish().Add(this, &AerialVehicleCharacterController::ShowRounds);
    weapon.OnFire().Add(this, [this](WeaponBase& fired) {
        ShowRounds(fired);
        if (fired.IsAmmoOut())
            Retreat();
    });
}

void AerialVehicleCharacterController::ShowRounds(WeaponBase& weapon)
{
    CharacterUI().SetAmmoText(weapon, AmmoTextFormat::CurrentAmmoOnly);
}

void AerialVehicleCharacterController::OnFrame()
{
    if (!IsMaster()) {
        VehicleBase::OnFrame();
        if (m_RotateRoot)
            m_RotateRoot->SetLocalRotation(
                Lerp(m_RotateRoot->LocalRotation(), Turn{m_RotateAngle}, std::min(FollowSpeed * Time::Delta(), 1.0f)));
    } else if (IsActing() && m_Retreat) {
        if (Object().Position().y >= PlayerController::Instance()->Object().Position().y + m_ReturnYPosition)
            Leave();
    } else if (IsActing() && Fight() && m_RotateRoot) {
        Lean();
    }
}

void AerialVehicleCharacterController::Lean()
{
    const Vec2 player = PlayerController::Instance()->Object().Position();
    const float toPlayer = player.x < Object().Position().x ? m_MaxRotateAngle : m_MaxBackRotateAngle;
    m_RotateAngle = Lerp(m_RotateAngle, GetDistance(player) > m_HoverHorizontalThreshold ? toPlayer : 0, LeanInertia);
    m_RotateRoot->SetRotation(Turn{m_RotateAngle});
}

void AerialVehicleCharacterController::OnPhysicsStep()
{
    if (!IsActing() || !m_Gunnery.Target().Place)
        return;
    m_Movement = m_Movement + (ChooseVelocity() - m_Movement) * Inertia;
    Body().SetVelocity(m_Movement);
}

/// It stays about as high above the player as it can see him, and follows him whenever there is nobody in range.
Vec2 AerialVehicleCharacterController::ChooseVelocity() const
{
    if (m_Retreat)
        return RetreatVelocity;
    const Vec2 player = PlayerController::Instance()->Object().Position(), place = Object().Position();
    const bool isNeeded = GetDistance(m_Gunnery.Target().Place->Position()) > m_Gunnery.m_AttackDistance;
    const bool closesIn = isNeeded && GetDistance(player) > m_HoverHorizontalThreshold;
    const float ahead = player.x < place.x ? -1.0f : 1.0f, up = place.y - player.y > m_HoverVerticalThreshold ? -1.0f : 1.0f;
    return Vec2{closesIn ? m_MoveSpeed * ahead : 0, m_FloatSpeed * up} * SpeedOfFullMove;
}

/// For everybody, and without having died.
void AerialVehicleCharacterController::Leave()
{
    m_TrackTarget = false;
    m_OnLeft.Raise();
    Health().OnDead().RemoveAll();
    std::erase(InGameUnitManager::Instance().GetSpawnedUnits(m_UnitTeam), Ref<BaseCharacterController>(*this));
    if (const auto weapon = std::exchange(m_CurrentWeapon, nullptr))
        weapon->DestroyImmediate();
    InGamePoolManager::Instance().DestroyFromNetworkAfter(Object(), 0);
}

void AerialVehicleCharacterController::ShowEnd()
{
    const Vec2 place = Object().Position();
    AudioManager::PlayDistanceExplosionSound(place);
    auto& pools = InGamePoolManager::Instance();
    auto& explosion = pools.Get("Explosion", place);
    explosion.SetLocalScale(ExplosionScale);
    pools.Return(explosion, ExplosionSeconds);
}

void AerialVehicleCharacterController::WriteState(StateWriter& state)
{
    state.Write(m_RotateAngle);
    state.Write(m_CurrentWeapon ? m_CurrentWeapon->m_CurrentAmmoInClip : 0);
    VehicleBase::WriteState(state);
}

void AerialVehicleCharacterController::ReadState(StateReader& state)
{
    m_RotateAngle = state.Read<float>();
    const int rounds = state.Read<int>();
    if (m_CurrentWeapon) {
        m_CurrentWeapon->m_CurrentAmmoInClip = rounds;
        ShowRounds(*m_CurrentWeapon);
    }
    VehicleBase::ReadState(state);
}
}
