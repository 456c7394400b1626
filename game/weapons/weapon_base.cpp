#include "game/weapons/weapon_base.h"

#include "engine/drawing/drawing.h"
#include "engine/drawing/sprite.h"
#include "engine/motion/animator.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/layers.h"
#include "engine/room/network_objects.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_pool_manager.h"
#include "game/characters/authority.h"
#include "game/characters/humanoid_base_controller.h"
#include "game/frame/utils.h"
#include "game/player/player_controller.h"
#include "game/weapons/weapon_mask.h"

namespace Korvane::Weapon {
void WeaponBase::OnCreate()
{
    // What the holder's machine decides, the others accept from it alone. A held weapon belongs to the master, so the
    // holder is asked, not the weapon.
    const auto holder = [this](int sender) {
        const auto identity = Owner() ? Owner()->Get<NetworkIdentity>() : nullptr;
        return sender == (identity ? identity->Owner() : OwnerNumber());
    };
    const auto holderOrMaster = [holder](int sender) { return holder(sender) || sender == RoomClient::Main().MasterNumber(); };
    // Whoever made it fits it out before it is in his hand.
    const auto fitter = [this, holderOrMaster](int sender) { return holderOrMaster(sender) || sender == RoomClient::IssuerOf(ViewId()); };
    Receive("ProcessDamage", &WeaponBase::ProcessDamage, holder);
    Receive("LaunchProjectileInternal", &WeaponBase::LaunchProjectileInternal, holder);
    Receive("QueueDestroy", &WeaponBase::QueueDestroy, holder);
    Receive("DestroyImmediate", &WeaponBase::DestroyImmediate, holder);
    Receive("PlayFireVFX", &WeaponBase::PlayFireVFX, holder);
    Receive("CreateBloods", &WeaponBase::CreateBloods, holder);
    Receive("CreateHealImpacts", &WeaponBase::CreateHealImpacts, holder);
    Receive("CreateExplosiveAmmoExplosion", &WeaponBase::CreateExplosiveAmmoExplosion, holder);
    Receive("SyncCurrentAmmo", &WeaponBase::SyncCurrentAmmo, holder);
    Receive("PlayReloadSound", &WeaponBase::PlayReloadSound, holder);
    Receive("PlayPump", &WeaponBase::PlayPump, holder);
    Receive("StartContinuousFire", &WeaponBase::StartContinuousFire, holder);
    Receive("StopContinuousFire", &WeaponBase::StopContinuousFire, holder);
    Receive("BroadcastDetachFromOwner", &WeaponBase::BroadcastDetachFromOwner, holderOrMaster);
    Receive("SyncOwner", &WeaponBase::SyncOwner, From::Anyone);    // whoever picks it up from the ground tells it
    Receive("SyncAttachmentsInternal", &WeaponBase::SyncAttachmentsInternal, fitter);
    Receive("SyncSubWeapon", &WeaponBase::SyncSubWeapon, fitter);
    Receive("SyncNoOwner", &WeaponBase::SyncNoOwner, holderOrMaster);
}

void WeaponBase::OnEnable() { Initialize(); }

WeaponBase& WeaponBase::Create(Equipment weapon, Vec3 position)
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
    m_Attached = 0;
    if (const auto sprite = Object().Find("Sprite")) {
        if (const auto gadgets = sprite->Find("Gadgets"))
            Utils::HideAllChildren(*gadgets);
        ShowPart("Sight", true);
    }
    m_DamageMultiplier = 1;
    ReadUpgrades();
    m_CurrentAmmoInClip = m_ClipSize;
    m_CurrentAmmo = GetMaxAmmo();
    m_DestroyQueued = false;
    m_Reloading = false;
    m_FiredBeforePump = 0;
    m_BurstFired = 0;
    m_FireLock = m_SwapFireLock = m_BurstFireLock = {};
}

void WeaponBase::OnPooledObjectReturn()
{
    m_Initialized = false;
    m_ParentWeapon = m_SubWeapon = nullptr;
    CancelDestroy();
    ShowPart("Muzzleflash", false);
}

// The holder.

void WeaponBase::SetOwner(Ref<SceneObject> owner)
{
    m_Owner = owner;
    // A burst that has begun must not go on in nobody's hand.
    m_BurstFired = 0;
    m_BurstFireLock = {};
    m_IsAlreadyInPickupDistance = false;    // laid down at somebody's feet, it can be taken up again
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
    return Owner() && InGameManager::HasInstance() && InGameManager::Instance().IsPlayer(GetOwnerViewID());
}

bool WeaponBase::IsOwnedByLocalPlayer() const
{
    const auto player = PlayerController::Instance();
    return player && Owner() == &player->Object();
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

// In the world.

void WeaponBase::OnFrame()
{
    if (!PlayerController::Instance() && !InGameManager::HasInstance())
        return;    // a weapon on show in a menu
    const auto owner = Owner();
    const auto* player = owner ? owner->Get<PlayerController>().Get() : nullptr;
    if (player ? player->IsMine() : IsMaster())
        HandleContinuousFire();
    else if (!owner)
        m_Follower.Follow(Object());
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
    const bool isNear = Distance(player->Object().Position().xy(), Object().Position().xy()) <= m_PickupDistance;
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
    m_Follower.Read(Object(), state.Read<Vec3>());
    m_Follower.Read(Object(), state.Read<Quat>());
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
    RemoveAllListeners();
    NetworkObjects::Destroy(Object());
}

void WeaponBase::RemoveAllListeners()
{
    for (auto* list : {&m_OnFire, &m_OnEachFire, &m_OnEmptyFire, &m_OnHitOnce, &m_OnReload, &m_OnReloadInsert, &m_OnReloadFinish})
        list->RemoveAll();
    m_OnHit.RemoveAll();
    if (m_SubWeapon)
        m_SubWeapon->RemoveAllListeners();
}

// Its parts.

void WeaponBase::ShowPart(std::string_view part, bool visible) const
{
    const auto sprite = Object().Find("Sprite");
    if (const auto found = sprite ? sprite->Find(part) : nullptr)
        found->SetActive(visible);
}

void WeaponBase::ResetMagazine() { ShowPart("Magazine", !m_HideMagazineOnFire || m_CurrentAmmoInClip > 0); }

void WeaponBase::ResetSpritePosition()
{
    if (const auto sprite = Object().Find("Sprite"))
        sprite->SetLocalPosition({});
}
}
