#include "game/ai/humanoid_gunner_controller.h"

#include "engine/core/random.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_pool_manager.h"
#include "game/characters/character_ui.h"
#include "game/weapons/weapon_base.h"

namespace Korvane {
using Weapon::DamageType;
using Weapon::WeaponBase;

namespace {
constexpr float CorpseSeconds = 5;             // how long a corpse stays
constexpr float OrphanedWeaponSeconds = 10;    // how long a weapon stays if its soldier died before he got it
}

void HumanoidGunnerController::OnCreate()
{
    HumanoidBaseController::OnCreate();
    Receive("SyncFlip", &HumanoidGunnerController::SyncFlip, From::Master);
}

void HumanoidGunnerController::OnInitialize()
{
    HumanoidBaseController::OnInitialize();
    Start(CoEnterMatch());
}

/// Lets the soldier act when the match begins. The master controls him; other machines only show him.
Routine HumanoidGunnerController::CoEnterMatch()
{
    co_await InGameManager::CoAwaitBegin();
    if (!HasControl()) {
        SwitchPhysicsOff();
        co_return;
    }
    Body().SetGravityScale(1);    // the usual gravity; `SwitchPhysicsOff` sets 0
    OnReady();
    m_TrackTarget = Health().Alive();
    m_IsReady = true;
}

/// For the machines that don't control the soldier: there, he only moves to the positions that the master sends.
void HumanoidGunnerController::SwitchPhysicsOff()
{
    m_DeadCollider->SetEnabled(false);    // the collider of the corpse
    Body().SetKinematic(true);
    Body().SetGravityScale(0);
}

void HumanoidGunnerController::OnReinitialize()
{
    HumanoidBaseController::OnReinitialize();
    m_IsReady = true;
    m_TrackTarget = Health().Alive();
    m_Gunnery.RestartFirstShotDelay();
}

void HumanoidGunnerController::Face(bool left)
{
    m_Gunnery.Face(left);
    ShowFacing();
}

void HumanoidGunnerController::ShowFacing()
{
    if (m_Gunnery.FacesLeft())
        Flip();
    else
        Unflip();
}

void HumanoidGunnerController::Teleport(Vec2) { throw Error("AI soldiers can't be teleported"); }

/// Creates a weapon with unlimited reserve ammo and gives it to the soldier. If he is already dead, the weapon disappears after some
/// seconds.
WeaponBase& HumanoidGunnerController::GenerateWeapon(Equipment equipment)
{
    auto& weapon = WeaponBase::Create(equipment);
    if (Health().Dead()) {
        Log::Line("Weapon is initialized after owner is dead, so don't set the owner");
        weapon.QueueDestroy(OrphanedWeaponSeconds);
    } else {
        constexpr bool intoHand = true;
        PickupWeapon(weapon);
        weapon.BroadcastOwner(intoHand);
        HumanoidAnimationController().SetWeaponDrawAnimation(weapon);
    }
    const auto showReload = [this](WeaponBase& reloaded) { CharacterUI().DisplayReloadUI(reloaded.GetReloadTime()); };
    weapon.OnReload().Add(this, showReload);
    weapon.OnReloadInsert().Add(this, showReload);
    constexpr int unlimitedReserve = std::numeric_limits<int>::max();
    weapon.m_CurrentAmmo = unlimitedReserve;    // doesn't include the magazine
    return weapon;
}

/// Leaves some magazines in a dropped weapon for the player who picks it up.
void HumanoidGunnerController::OnWeaponDrop(WeaponBase& weapon)
{
    const int bonusMagazines = InGameManager::Instance().HasAbility(AbilityType::HeavyResponse) ? 1 : 0;
    const int magazines = Random::Int(1, 4) + bonusMagazines;    // `Int` returns 1 to 3
    weapon.m_CurrentAmmo = weapon.GetClipSize() * magazines;
    weapon.Send("SyncCurrentAmmo", To::Others, weapon.m_CurrentAmmoInClip, weapon.m_CurrentAmmo);
}

void HumanoidGunnerController::OnDead(DamageType damageType, float damageGiverDistance)
{
    HumanoidBaseController::OnDead(damageType, damageGiverDistance);
    Health().OnHit().RemoveAll();    // the pool reuses the object; its next life adds new listeners
    if (IsMaster())
        InGamePoolManager::Instance().DestroyFromNetworkAfter(Object(), CorpseSeconds);
    m_TrackTarget = m_IsReady = false;
}
}
