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
/// Updates the ammo text above the player who has the weapon in hand. A sub-weapon has no text of its own: the text of its parent weapon
/// includes it.
void UpdateAmmoText(const WeaponBase& weapon)
{
    const auto& shownWeapon = weapon.m_ParentWeapon ? *weapon.m_ParentWeapon : weapon;
    // Not `IsOwnedByPlayer`: the first ammo of another player can arrive before `InGameManager` knows the character.
    const auto* player = dynamic_cast<const PlayerController*>(shownWeapon.OwnerController());
    if (player && player->CurrentWeapon() == &shownWeapon)
        player->CharacterUI().SetAmmoText(shownWeapon, AmmoTextFormat::All);    // magazine and reserve
}

/// If the local player has the weapon in hand, takes it away, because another character has got it.
void TakeOutOfLocalPlayersHand(const WeaponBase& weapon, const BaseCharacterController& newHolder)
{
    const auto player = PlayerController::Instance();
    const bool isInHand = player && player->CurrentWeapon() == &weapon;
    if (isInHand && &player->Object() != &newHolder.Object())
        player->LoseWeapon();
}
}

void WeaponBase::OnCreate()
{
    m_Effects = Get<WeaponEffects>();
    m_Reload = Get<WeaponReload>();
    // Only certain players may send the calls below. These functions check the sender; `SyncOwner` does it itself.
    const auto isFromHolder = [this](int sender) { return IsControlledBy(sender); };
    const auto isFromHolderOrMaster = [isFromHolder](int sender) {
        return isFromHolder(sender) || sender == RoomClient::Main().MasterNumber();
    };
    // The player who created the weapon sends its attachments and ammo before anybody holds it.
    const auto isFromHolderMasterOrCreator = [this, isFromHolderOrMaster](int sender) {
        return isFromHolderOrMaster(sender) || (!Owner() && sender == RoomClient::CreatorOf(ViewId()));
    };
    ReceiveOnMaster("ProcessDamage", &WeaponBase::ProcessDamage, isFromHolder);
    ReceiveOnMaster("LaunchProjectileInternal", &WeaponBase::LaunchProjectileInternal, isFromHolder);
    Receive("HearOfHit", &WeaponBase::HandleProjectileHit, From::Master);
    ReceiveOnMaster("QueueDestroy", &WeaponBase::QueueDestroy, isFromHolder);
    ReceiveOnMaster("DestroyImmediate", &WeaponBase::DestroyImmediate, isFromHolder);
    Receive("PlayFireVFX", &WeaponBase::HandleShot, isFromHolder);
    Receive("CreateExplosiveAmmoExplosion", &WeaponBase::CreateExplosiveAmmoExplosion, isFromHolder);
    Receive("SyncCurrentAmmo", &WeaponBase::SyncCurrentAmmo, isFromHolderMasterOrCreator);
    Receive("BroadcastDetachFromOwner", &WeaponBase::BroadcastDetachFromOwner, isFromHolderOrMaster);
    Receive("SyncOwner", &WeaponBase::SyncOwner, From::Anyone);    // the sender doesn't hold the weapon yet
    Receive("SyncAttachmentsInternal", &WeaponBase::SyncAttachmentsInternal, isFromHolderMasterOrCreator);
    Receive("SyncSubWeapon", &WeaponBase::SyncSubWeapon, isFromHolderMasterOrCreator);
    Receive("SyncNoOwner", &WeaponBase::SyncNoOwner, isFromHolderOrMaster);    // follows "BroadcastDetachFromOwner"
}

void WeaponBase::OnEnable() { Initialize(); }

WeaponBase& WeaponBase::Create(Equipment weapon, Vec2 position)
{
    auto& object = NetworkObjects::Create(InGamePoolManager::Instance().GetWeaponPoolName(weapon), position);
    auto& created = *object.Get<WeaponBase>();
    created.Initialize();
    return created;
}

/// Resets a weapon that was taken from its pool. Further calls do nothing until the weapon has returned there.
void WeaponBase::Initialize()
{
    if (m_Initialized)
        return;
    m_Initialized = true;
    static_cast<WeaponData&>(*this) = m_InitialData;    // its last user may have changed the values
    SetOwner(nullptr);
    m_ShootPoint = nullptr;
    Object().SetParent(nullptr);
    EnablePhysics();    // disabled if somebody held the weapon when it returned to the pool
    m_AttachmentBits = 0;
    m_Effects->Reset();
    m_DamageMultiplier = 1;
    ReadUpgrades();    // before `GetMaxAmmo`, which adds the upgrade of the ammo
    m_CurrentAmmoInClip = m_ClipSize;
    m_CurrentAmmo = GetMaxAmmo();    // in reserve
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
    m_Effects->SetPartVisible("Muzzleflash", false);    // it may still be visible after the last shot
}

/// Sets the character that holds the weapon, only on this machine. Null: nobody holds it.
void WeaponBase::SetOwner(Ref<SceneObject> owner)
{
    m_Owner = owner;
    ResetOverheat();
    // Ends the current burst, which would otherwise go on without a holder.
    m_BurstFired = 0;
    m_BurstFireLock = {};
    // Withdraws the offer to the local player to pick the weapon up.
    const auto player = PlayerController::Instance();
    const bool wasInPickupDistance = m_IsAlreadyInPickupDistance;
    m_IsAlreadyInPickupDistance = false;
    if (wasInPickupDistance && player)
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

bool WeaponBase::IsControlledBy(int playerNumber) const
{
    const auto holderIdentity = Owner() ? Owner()->Get<NetworkIdentity>() : nullptr;
    const int controllingPlayer = holderIdentity ? holderIdentity->Owner() : OwnerNumber();
    return playerNumber == controllingPlayer;
}

int WeaponBase::GetOwnerViewID() const
{
    const auto* owner = OwnerController();
    return owner ? owner->ViewId() : 0;
}

bool WeaponBase::IsOwnerAlly() const
{
    const auto owner = Owner();
    if (!owner)
        return false;
    const uint32_t allyLayers = Layers::Mask({"Ally", "Player"});
    const uint32_t ownerLayer = 1u << owner->Layer();
    return (allyLayers & ownerLayer) != 0;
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
    static const PlayerKit emptyKit;
    return IsOwnedByLocalPlayer() ? PlayerKit::OfLocalPlayer() : emptyKit;
}

/// Sends to the other machines which character has taken the weapon, or that nobody holds it any more. `pickup`: whether it becomes the
/// character's current weapon there.
void WeaponBase::BroadcastOwner(bool pickup)
{
    const auto owner = Owner();
    if (!owner) {
        Send("SyncNoOwner", To::Others);
        return;
    }
    // The master is the network owner of all held weapons. `identity->SetOwner` tells that to the other machines; "SyncOwner" tells them
    // which character holds the weapon.
    for (const WeaponBase* weapon : {this, m_SubWeapon.Get()}) {
        if (const auto identity = weapon ? weapon->Get<NetworkIdentity>() : nullptr)
            identity->SetOwner(RoomClient::Main().MasterNumber());
    }
    Send("SyncOwner", To::Others, GetOwnerViewID(), pickup);
}

/// Another machine reports that a character has taken the weapon. `pickup`: whether it becomes the character's current weapon.
void WeaponBase::SyncOwner(int ownerViewID, bool pickup)
{
    const auto identity = NetworkIdentity::Find(ownerViewID);
    const auto character = identity ? identity->Get<BaseCharacterController>() : nullptr;
    const bool isFromMaster = Caller() == RoomClient::Main().MasterNumber();
    const bool mayReport = character && (isFromMaster || identity->Owner() == Caller());    // players only report their own characters
    if (!mayReport)
        return;
    // If two players take the weapon at the same time, the master decides who gets it.
    const bool isHeldByOther = !Authority::MayTake(Caller(), Owner());
    if (isHeldByOther && !isFromMaster) {
        if (IsMaster())
            RefuseHolder(Caller());
        return;
    }
    TakeOutOfLocalPlayersHand(*this, *character);
    if (pickup)
        character->PickupWeapon(*this);    // otherwise, the player's call "SyncAltWeapon" makes it the second weapon
    CancelDestroy();
}

/// Two players have taken the weapon at the same time. The master tells the second one that the first one holds it.
void WeaponBase::RefuseHolder(int secondPlayer)
{
    constexpr bool isCurrentWeapon = true;
    if (GetOwnerViewID() != 0)
        SendTo(secondPlayer, "SyncOwner", GetOwnerViewID(), isCurrentWeapon);
}

/// Another machine reports that nobody holds the weapon any more.
void WeaponBase::SyncNoOwner()
{
    SetOwner(nullptr);
    CancelDestroy();
}

/// Drops the weapon on this machine only. Runs on each machine when it gets the call that `DetachFromOwner` sends.
void WeaponBase::BroadcastDetachFromOwner()
{
    SetOwner(nullptr);
    m_ShootPoint = nullptr;
    Object().SetParent(nullptr);
    EnablePhysics();
    TurnOffGadgets();
    // A machine may wrongly believe that another player holds the weapon. Then it refuses the call "BroadcastDetachFromOwner". So the
    // master, the network owner of all held weapons, also sends that nobody holds this one.
    if (IsMine())
        BroadcastOwner();
}

/// Lets a weapon on the ground fall and collide, or stops that for a weapon in a hand.
void WeaponBase::SetPhysicsEnabled(bool isEnabled)
{
    if (m_Embedded)
        return;    // a built-in weapon never lies on the ground
    if (const auto body = Get<Body>()) {
        body->SetGravityScale(isEnabled ? 1 : 0);
        body->SetKinematic(!isEnabled);
        body->SetSimulated(isEnabled);
    }
    if (const auto collider = GetInChildren<Collider>())
        collider->SetEnabled(isEnabled);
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

void WeaponBase::SyncAmmo()
{
    if (!IsOwnedByLocalPlayer())
        return;
    Send("SyncCurrentAmmo", To::Others, m_CurrentAmmoInClip, m_CurrentAmmo);
    UpdateAmmoText(*this);
}

/// Sets the ammo that another machine has sent.
void WeaponBase::SyncCurrentAmmo(int inClip, int inReserve)
{
    m_CurrentAmmoInClip = inClip;
    m_CurrentAmmo = inReserve;
    UpdateAmmoText(*this);
}

/// Returns how many rounds the weapon gets from this source, with the bonuses. `deployerViewID`: for `SupportAmmoBox`, the id of the
/// character whose player has deployed the box.
int WeaponBase::CountGivenRounds(AmmoGiveType source, int deployerViewID) const
{
    int rounds = m_PickupAmmo;
    switch (source) {
    case AmmoGiveType::Initialize: break;    // no bonuses
    case AmmoGiveType::SupportAmmoBox:
        if (const auto deployer = NetworkIdentity::Find(deployerViewID)) {
            const float deployersPerkBonus = PrivilegeBonusOf(deployer->Owner(), PerkStat::BoxAmmo);
            rounds += ShareOfRounds(rounds, deployersPerkBonus);
        }
        break;
    case AmmoGiveType::AmmoBox:
        for (const float share : Kit().GearBonuses(GearStat::PickupAmmo))
            rounds += ShareOfRounds(rounds, share);
        rounds += ShareOfRounds(rounds, GetAttachmentChange(WeaponStat::PickupAmmo));
        rounds += ShareOfRounds(rounds, Kit().Bonus(Skill::Munitionist));
        if (IsPerkWeapon())
            rounds += ShareOfRounds(rounds, Kit().LevelBonus(PerkStat::PickupAmmo));
    }
    return rounds;
}

/// Adds ammo to the reserve (`m_CurrentAmmo`) of this weapon and of its sub-weapon.
void WeaponBase::GiveAmmo(AmmoGiveType source, int deployerViewID)
{
    // A refill by the mode gives the full reserve without bonuses, and one pick-up more if bonuses make room for it.
    if (source == AmmoGiveType::Initialize)
        m_CurrentAmmo = m_MaxAmmo;
    const int maxAmmoWithBonuses = GetMaxAmmo();
    if (m_CurrentAmmo < maxAmmoWithBonuses) {
        const int rounds = CountGivenRounds(source, deployerViewID);
        m_CurrentAmmo = std::min(m_CurrentAmmo + rounds, maxAmmoWithBonuses);
    }
    if (m_SubWeapon)
        m_SubWeapon->GiveAmmo(source, deployerViewID);
    SyncAmmo();
}

void WeaponBase::AddReserveAmmo(int rounds)
{
    m_CurrentAmmo += rounds;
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

/// Updates the time between two shots and the effects of continuous fire. Keeps a held weapon in the hand, and offers one on the ground to
/// the local player.
void WeaponBase::OnFrame()
{
    const bool isInMenu = !PlayerController::Instance() && !InGameManager::HasBegun();
    if (isInMenu)
        return;
    auto* owner = OwnerController();
    const auto* player = owner ? owner->As<PlayerController>() : nullptr;
    // The master controls the weapons of computer-controlled characters, and those on the ground.
    const bool isControlledHere = player ? player->IsMine() : IsMaster();
    if (isControlledHere) {
        const bool hasAmmo = m_CurrentAmmoInClip > 0 || !m_ConsumeAmmo;
        const bool isFiring = m_TryingFire && hasAmmo && !m_Reloading;
        m_Effects->SetContinuousFire(isFiring);
    } else if (!owner) {
        m_PoseFollower.MoveTowardsTarget(Object());    // on the ground: the weapon moves as on the master
    }
    AdvanceLocks();
    m_TryingFire = false;    // `Fire` sets it again if the trigger is still held in the next frame
    if (owner)
        Object().SetLocalPosition({});    // exactly in the hand
    else
        UpdatePickupRange();
}

/// Offers the weapon to the local player when it comes within reach, and withdraws the offer when it no longer is.
void WeaponBase::UpdatePickupRange()
{
    const auto player = PlayerController::Instance();
    if (!player)
        return;
    const bool isInPickupDistance = Distance(player->Object().Position(), Object().Position()) <= m_PickupDistance;
    if (isInPickupDistance == m_IsAlreadyInPickupDistance)
        return;
    m_IsAlreadyInPickupDistance = isInPickupDistance;
    if (isInPickupDistance)
        player->OnWeaponInRange(*this);
    else
        player->OnWeaponOutRange(*this);
}

void WeaponBase::WriteState(StateWriter& state)
{
    if (Owner() || m_ParentWeapon || m_EquipmentType == Equipment::Weapon_Zombie)
        return;    // only a weapon on the ground sends its pose; `Weapon_Zombie`, a zombie's bare hands, is never dropped
    state.Write(Object().Position());
    state.Write(Object().Rotation());
}

void WeaponBase::ReadState(StateReader& state)
{
    if (state.IsAtEnd())
        return;
    m_PoseFollower.SetTarget(Object(), state.Read<Vec2>());
    m_PoseFollower.SetTarget(Object(), state.Read<Turn>());
}

/// Removes the weapon from all machines after some seconds, unless `CancelDestroy` is called before. The master does the waiting.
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

/// Removes the weapon and its sub-weapon from all machines. Other machines than the master request it from the master.
void WeaponBase::DestroyImmediate()
{
    if (!IsMaster()) {
        Send("DestroyImmediate", To::Master);
        return;
    }
    m_OnBeforeDestroy.Raise(*this);
    if (const auto subWeapon = m_SubWeapon) {
        m_SubWeapon = nullptr;
        subWeapon->m_ParentWeapon = nullptr;
        subWeapon->DestroyImmediate();
    }
    NetworkObjects::Destroy(Object());
}

/// Removes the listeners of all events except `OnBeforeDestroy`, which is also needed while nobody holds the weapon.
void WeaponBase::RemoveAllListeners()
{
    for (auto* event : {&m_OnFire, &m_OnEmptyFire, &m_OnReload, &m_OnReloadInsert, &m_OnReloadFinish})
        event->RemoveAll();
    m_OnHit.RemoveAll();
    m_OnHitOnce.RemoveAll();
    if (m_SubWeapon)
        m_SubWeapon->RemoveAllListeners();
}
}
