#include "game/weapons/weapon_base.h"

#include "engine/drawing/sprite.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/layers.h"
#include "engine/room/network_objects.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_pool_manager.h"
#include "game/characters/authority.h"
#include "game/characters/character_ui.h"
#include "game/characters/humanoid_base_controller.h"
#include "game/characters/player_perk.h"
#include "game/equipment/gadget_table.h"
#include "game/kinds/items.h"
#include "game/player/player_controller.h"
#include "game/weapons/weapon_effects.h"
#include "game/weapons/weapon_mask.h"
#include "game/weapons/weapon_reload.h"

namespace Korvane::Weapon {
namespace {
int Share(int of, float part) { return static_cast<int>(static_cast<float>(of) * part); }

/// Above its player's head, together with what hangs below the barrel.
void ShowAmmo(const WeaponBase& weapon)
{
    const auto& whole = weapon.m_ParentWeapon ? *weapon.m_ParentWeapon : weapon;
    if (auto* owner = whole.OwnerController(); whole.IsOwnedByPlayer() && owner->CurrentWeapon() == &whole)
        owner->CharacterUI().SetAmmoText(whole, AmmoTextFormat::All);
}
}

void WeaponBase::OnCreate()
{
    m_Effects = Get<WeaponEffects>();
    m_Reload = Get<WeaponReload>();
    // What the holder's machine decides, the others accept from it alone.
    const auto holder = [this](int sender) { return IsHolder(sender); };
    const auto holderOrMaster = [holder](int sender) { return holder(sender) || sender == RoomClient::Main().MasterNumber(); };
    // Whoever made it fits it out before it is in his hand.
    const auto fitter = [this, holderOrMaster](int sender) { return holderOrMaster(sender) || sender == RoomClient::IssuerOf(ViewId()); };
    ReceiveOnMaster("ProcessDamage", &WeaponBase::ProcessDamage, holder);
    ReceiveOnMaster("LaunchProjectileInternal", &WeaponBase::LaunchProjectileInternal, holder);
    Receive("HearOfHit", &WeaponBase::HearOfHit, From::Master);
    ReceiveOnMaster("QueueDestroy", &WeaponBase::QueueDestroy, holder);
    ReceiveOnMaster("DestroyImmediate", &WeaponBase::DestroyImmediate, holder);
    Receive("PlayFireVFX", &WeaponBase::HandleShot, holder);
    Receive("CreateExplosiveAmmoExplosion", &WeaponBase::CreateExplosiveAmmoExplosion, holder);
    Receive("SyncCurrentAmmo", &WeaponBase::SyncCurrentAmmo, fitter);
    Receive("BroadcastDetachFromOwner", &WeaponBase::BroadcastDetachFromOwner, holderOrMaster);
    Receive("SyncOwner", &WeaponBase::SyncOwner, From::Anyone);    // whoever picks it up from the ground tells it
    Receive("SyncAttachmentsInternal", &WeaponBase::SyncAttachmentsInternal, fitter);
    Receive("SyncSubWeapon", &WeaponBase::SyncSubWeapon, fitter);
    Receive("SyncNoOwner", &WeaponBase::SyncNoOwner, holderOrMaster);
}

void WeaponBase::OnEnable() { Initialize(); }

WeaponBase& WeaponBase::Create(Equipment weapon, Vec2 position)
{
    auto& made = *NetworkObjects::Create(InGamePoolManager::Instance().GetWeaponPoolName(weapon), position).Get<WeaponBase>();
    made.Initialize();
    return made;
}

void WeaponBase::Initialize()
{
    if (m_Initialized)
        return;
    m_Initialized = true;
    static_cast<WeaponData&>(*this) = m_Template;
    SetOwner(nullptr);
    m_ShootPoint = nullptr;
    Object().SetParent(nullptr);
    EnablePhysics();    // its last life may have ended in a hand
    m_Attached = 0;
    m_Effects->Renew();
    m_DamageMultiplier = 1;
    ReadUpgrades();
    m_CurrentAmmoInClip = m_ClipSize;
    m_CurrentAmmo = GetMaxAmmo();
    m_DestroyQueued = false;
    m_Reloading = false;
    m_BurstFired = 0;
    m_FireLock = m_SwapFireLock = m_BurstFireLock = {};
}

void WeaponBase::OnPooledObjectReturn()
{
    m_Initialized = false;
    RemoveAllListeners();
    SetOwner(nullptr);
    m_ParentWeapon = m_SubWeapon = nullptr;
    CancelDestroy();
    m_Effects->ShowPart("Muzzleflash", false);
}

// The holder.

void WeaponBase::SetOwner(Ref<SceneObject> owner)
{
    m_Owner = owner;
    ResetOverheat();
    // A burst that has begun must not go on in nobody's hand.
    m_BurstFired = 0;
    m_BurstFireLock = {};
    // Nobody is offered what a friend holds. Laid down at somebody's feet, it can be taken up again.
    if (const auto player = PlayerController::Instance(); std::exchange(m_IsAlreadyInPickupDistance, false) && player)
        player->OnWeaponOutRange(*this);
}

BaseCharacterController* WeaponBase::OwnerController() const
{
    const auto owner = Owner();
    return owner ? owner->Get<BaseCharacterController>().Get() : nullptr;
}

HumanoidBaseController* WeaponBase::OwnerHumanoid() const
{
    auto* owner = OwnerController();
    return owner ? owner->As<HumanoidBaseController>() : nullptr;
}

bool WeaponBase::HasOwnerBallisticShield() const
{
    const auto* humanoid = OwnerHumanoid();
    return humanoid && humanoid->HasBallisticShield();
}

bool WeaponBase::IsHolder(int playerNumber) const
{
    const auto identity = Owner() ? Owner()->Get<NetworkIdentity>() : nullptr;
    return playerNumber == (identity ? identity->Owner() : OwnerNumber());
}

int WeaponBase::GetOwnerViewID() const
{
    const auto* owner = OwnerController();
    return owner ? owner->ViewId() : 0;
}

bool WeaponBase::IsOwnerAlly() const
{
    const auto owner = Owner();
    return owner && (Layers::Mask({"Ally", "Player"}) >> owner->Layer() & 1) != 0;
}

bool WeaponBase::IsOwnedByPlayer() const
{
    return Owner() && InGameManager::HasBegun() && InGameManager::Instance().IsPlayer(GetOwnerViewID());
}

bool WeaponBase::IsOwnedByLocalPlayer() const
{
    const auto player = PlayerController::Instance();
    return player && Owner() == &player->Object();
}

const PlayerKit& WeaponBase::Kit() const
{
    static const PlayerKit nobodys;
    return IsOwnedByLocalPlayer() ? PlayerKit::Own() : nobodys;
}

void WeaponBase::BroadcastOwner(bool pickup)
{
    const auto owner = Owner();
    if (!owner) {
        Send("SyncNoOwner", To::Others);
        return;
    }
    for (const WeaponBase* weapon : {this, m_SubWeapon.Get()}) {
        if (const auto identity = weapon ? weapon->Get<NetworkIdentity>() : nullptr)
            identity->SetOwner(RoomClient::Main().MasterNumber());
    }
    Send("SyncOwner", To::Others, GetOwnerViewID(), pickup);
}

/// Each takes for his own characters, and only what nobody else holds. The master may put it into any hand: where two
/// friends reach for it at once, the first one has it, and the other hears so.
void WeaponBase::SyncOwner(int ownerViewID, bool pickup)
{
    const auto identity = NetworkIdentity::Find(ownerViewID);
    const auto character = identity ? identity->Get<BaseCharacterController>() : nullptr;
    const bool isFromMaster = Caller() == RoomClient::Main().MasterNumber();
    if (!character || (identity->Owner() != Caller() && !isFromMaster))
        return;
    if (!isFromMaster && !Authority::MayTake(Caller(), Owner())) {
        if (IsMaster() && GetOwnerViewID() != 0)
            SendTo(Caller(), "SyncOwner", GetOwnerViewID(), true);
        return;
    }
    const auto player = PlayerController::Instance();
    if (player && player->CurrentWeapon() == this && &player->Object() != &character->Object())
        player->LoseWeapon();
    if (pickup)
        character->PickupWeapon(*this);
    CancelDestroy();
}

void WeaponBase::SyncNoOwner()
{
    SetOwner(nullptr);
    CancelDestroy();
}

void WeaponBase::BroadcastDetachFromOwner()
{
    SetOwner(nullptr);
    m_ShootPoint = nullptr;
    Object().SetParent(nullptr);
    EnablePhysics();
    TurnOffGadgets();
    if (IsMine())
        BroadcastOwner(true);
}

void WeaponBase::SetPhysics(bool on)
{
    if (m_Embedded)
        return;
    if (const auto body = Get<Body>()) {
        body->SetGravityScale(on ? 1 : 0);
        body->SetKinematic(!on);
        body->SetSimulated(on);
    }
    if (const auto collider = GetInChildren<Collider>())
        collider->SetEnabled(on);
}

SceneObject& WeaponBase::ShootPoint() const
{
    if (m_ParentWeapon)
        return m_ParentWeapon->ShootPoint();
    return m_ShootPoint ? *m_ShootPoint : Object();
}

uint32_t WeaponBase::ShootingMask() const
{
    if (m_WeaponType == WeaponType::HealingWeapon && OwnerController())
        return WeaponMask::GetHealingMask(*OwnerController());
    return m_ParentWeapon ? m_ParentWeapon->ShootingMask() : m_ShootingMask;
}

// Its rounds.

void WeaponBase::SyncAmmo()
{
    if (!IsOwnedByLocalPlayer())
        return;
    Send("SyncCurrentAmmo", To::Others, m_CurrentAmmoInClip, m_CurrentAmmo);
    ShowAmmo(*this);
}

void WeaponBase::SyncCurrentAmmo(int inClip, int inReserve)
{
    m_CurrentAmmoInClip = inClip;
    m_CurrentAmmo = inReserve;
    ShowAmmo(*this);
}

void WeaponBase::GiveAmmo(int deployerViewID, AmmoGiveType ammoGiveType)
{
    const int most = GetMaxAmmo();
    int rounds = m_PickupAmmo;
    if (ammoGiveType == AmmoGiveType::Initialize) {
        m_CurrentAmmo = m_MaxAmmo;
    } else if (ammoGiveType == AmmoGiveType::SupportAmmoBox) {
        const auto deployer = NetworkIdentity::Find(deployerViewID);
        if (deployer)
            rounds += Share(rounds, PrivilegeOf(deployer->Owner(), PerkStat::BoxAmmo));
    } else {
        const auto& kit = Kit();
        for (const float share : kit.Gear(GearStat::PickupAmmo))
            rounds += Share(rounds, share);
        rounds += Share(rounds, GetGadgetChange(WeaponStat::PickupAmmo));
        rounds += Share(rounds, kit.Of(Skill::Munitionist));
        if (IsPerkWeapon())
            rounds += Share(rounds, kit.Of(PerkStat::PickupAmmo));
    }
    if (m_CurrentAmmo < most)
        m_CurrentAmmo = std::min(most, m_CurrentAmmo + rounds);
    if (m_SubWeapon)
        m_SubWeapon->GiveAmmo(deployerViewID, ammoGiveType);
    SyncAmmo();
}

void WeaponBase::RefillReserve()
{
    m_CurrentAmmo = std::max(m_CurrentAmmo, GetMaxAmmo());
    if (m_SubWeapon)
        m_SubWeapon->RefillReserve();
    SyncAmmo();
}

void WeaponBase::Reload() { m_Reload->Begin(); }
void WeaponBase::StopReload() { m_Reload->Stop(); }

// In the world.

void WeaponBase::OnFrame()
{
    if (!PlayerController::Instance() && !InGameManager::HasBegun())
        return;    // a weapon on show in a menu
    auto* owner = OwnerController();
    const auto* player = owner ? owner->As<PlayerController>() : nullptr;
    if (player ? player->IsMine() : IsMaster())
        m_Effects->FireContinuously(!m_Reloading && (m_CurrentAmmoInClip > 0 || !m_ConsumeAmmo) && m_TryingFire);
    else if (!owner)
        m_Follower.MoveTowardsTarget(Object());
    m_FireLock.Advance(Time::Delta());
    m_SwapFireLock.Advance(Time::Delta());
    if (m_BurstFireLock.Advance(Time::Delta()))
        Fire();
    m_TryingFire = false;
    if (owner)
        Object().SetLocalPosition({});    // exactly in the hand
    else
        WatchPickup();
}

/// Tells the player at this machine when he can reach the weapon, and when no longer.
void WeaponBase::WatchPickup()
{
    const auto player = PlayerController::Instance();
    if (!player)
        return;
    const bool isNear = Distance(player->Object().Position(), Object().Position()) <= m_PickupDistance;
    if (std::exchange(m_IsAlreadyInPickupDistance, isNear) == isNear)
        return;
    isNear ? player->OnWeaponInRange(*this) : player->OnWeaponOutRange(*this);
}

void WeaponBase::WriteState(StateWriter& state)
{
    if (Owner() || m_ParentWeapon || m_EquipmentType == Equipment::Weapon_Zombie)
        return;    // held: it is where the hand is
    state.Write(Object().Position());
    state.Write(Object().Rotation());
}

void WeaponBase::ReadState(StateReader& state)
{
    if (state.IsAtEnd())
        return;
    m_Follower.SetTarget(Object(), state.Read<Vec2>());
    m_Follower.SetTarget(Object(), state.Read<Turn>());
}

// The end.

void WeaponBase::QueueDestroy(float seconds)
{
    m_DestroyQueued = true;
    if (!IsMaster()) {
        Send("QueueDestroy", To::Master, seconds);
        return;
    }
    CancelCall(m_DestroyCall);
    m_DestroyCall = CallLater(seconds, [this] { DestroyImmediate(); });
}

void WeaponBase::CancelDestroy()
{
    CancelCall(m_DestroyCall);
    m_DestroyQueued = false;
}

void WeaponBase::DestroyImmediate()
{
    if (!IsMaster()) {
        Send("DestroyImmediate", To::Master);
        return;
    }
    m_OnBeforeDestroy.Raise(*this);
    if (const auto below = std::exchange(m_SubWeapon, nullptr)) {
        below->m_ParentWeapon = nullptr;
        below->DestroyImmediate();
    }
    NetworkObjects::Destroy(Object());
}

void WeaponBase::RemoveAllListeners()
{
    for (auto* list : {&m_OnFire, &m_OnEmptyFire, &m_OnReload, &m_OnReloadInsert, &m_OnReloadFinish})
        list->RemoveAll();
    m_OnHit.RemoveAll();
    m_OnHitOnce.RemoveAll();
    if (m_SubWeapon)
        m_SubWeapon->RemoveAllListeners();
}

}
