#pragma once

#include "engine/core/event.h"
#include "engine/room/network_component.h"
#include "game/kinds/pooled_object.h"
#include "game/kinds/weapon_attachment_type.h"
#include "game/kinds/weapon_upgrade_type.h"
#include "game/online/pose_follower.h"
#include "game/weapons/weapon_data.h"

#include <algorithm>
#include <map>
#include <optional>
#include <vector>

class Animator;
class Body;
namespace Korvane {
class Health;
class HumanoidBaseController;
class PooledAudioSource;
}
class Sprite;
struct RayHit;

namespace Korvane {
class BaseCharacterController;
struct PlayerKit;
enum class WeaponStat;

/// Where ammunition comes from; it travels as one byte.
enum class AmmoGiveType : uint8_t { AmmoBox = 0, SupportAmmoBox = 1, Initialize = 2 };
}

namespace Korvane::Weapon {
class WeaponBase;
class WeaponEffects;
class WeaponReload;
using WeaponEvent = Event<WeaponBase&>;
using WeaponDamageEvent = Event<WeaponBase&, float>;
using WeaponHitEvent = Event<WeaponBase&, Vec2>;    // and where

/// Every firearm, launcher, blade and fist: held by a character, or lying in the world.
///
/// It fires where its holder is decided about; the master deals the damage, and everybody sees and hears the shot. On the
/// same object are its `WeaponEffects` and its `WeaponReload`, and a child "Sprite" with "Muzzleflash", "Magazine", "Bullets"
/// and "Collider" below it, as far as it has them.
class WeaponBase : public NetworkComponent, public IPooledObject, public WeaponData {
public:
    explicit WeaponBase(const WeaponData& data) : WeaponData(data), m_Template(data) {}

    WeaponEffects& Effects() const { return *m_Effects; }

    // Life.
    /// A new one for everybody, ready for a hand.
    static WeaponBase& Create(Equipment weapon, Vec2 position = {});
    /// The set-up of one use, from the pool and back; again does nothing.
    void Initialize();
    void CancelDestroy();
    /// Takes it away for everybody, now or after some seconds, unless somebody picks it up.
    void QueueDestroy(float seconds);
    void DestroyImmediate();
    bool DestroyQueued() const { return m_DestroyQueued; }

    // The holder. A weapon below another's barrel has its host's.
    Ref<SceneObject> Owner() const { return m_ParentWeapon ? m_ParentWeapon->Owner() : m_Owner; }
    void SetOwner(Ref<SceneObject> owner);
    BaseCharacterController* OwnerController() const;
    HumanoidBaseController* OwnerHumanoid() const;
    bool HasOwnerBallisticShield() const;
    /// Tells the others who holds it; with `pickup` he takes it into his hand there too.
    void BroadcastOwner(bool pickup);
    void DetachFromOwner() { Send("BroadcastDetachFromOwner", To::All); }
    void EnablePhysics() { SetPhysics(true); }
    void DisablePhysics() { SetPhysics(false); }
    /// Whether this player decides about whoever holds the weapon. Its own network owner doesn't say so: while it is held, that is
    /// the master.
    bool IsHolder(int playerNumber) const;
    int GetOwnerViewID() const;
    bool IsOwnerAlly() const;
    bool IsOwnedByPlayer() const;
    bool IsOwnedByLocalPlayer() const;
    /// What its holder brings, if he is the player at this machine; an empty one for everybody else.
    const PlayerKit& Kit() const;

    Ref<SceneObject> m_ShootPoint;    // the holder's muzzle
    SceneObject& ShootPoint() const;
    void SetShootingMask(uint32_t layers) { m_ShootingMask = layers; }
    uint32_t ShootingMask() const;
    Ref<WeaponBase> m_ParentWeapon;
    Ref<WeaponBase> m_SubWeapon;
    float m_DamageMultiplier = 1;

    // Attachments.
    bool IsAttached(WeaponAttachmentType type) const { return (m_Attached >> static_cast<int>(type) & 1) != 0; }
    /// Fits a kind that this weapon can take; another is logged and left out.
    void AttachAttachment(WeaponAttachmentType type);
    /// Fits a gadget from the shop. In a preview, no launcher is made and no round moves.
    void SetAttachmentByEquipment(Equipment gadget, bool preview);
    /// What a computer-controlled soldier finds: more on harder difficulties, one in each place.
    void SetRandomAttachments();
    void SyncAttachments();
    /// Lasers shine while the weapon is in hand.
    void TurnOnGadgets() { ShowBeams(true); }
    void TurnOffGadgets() { ShowBeams(false); }

    // A second weapon below the barrel.
    WeaponBase* CreateUnderBarrelWeapon(WeaponAttachmentType type);
    /// The one that is built in, where the table names one.
    void CreateEmbeddedSubWeapon();
    void SetSubWeapon(WeaponBase& subWeapon);

    // What counts in battle: the raw values with everything that holds at the moment.
    bool IsPerkWeapon() const;
    /// By how much all that sits on it changes this: the sum of `gadget_table.h`.
    float GetGadgetChange(WeaponStat stat) const;
    float GetDamage() const;
    float GetFireRate() const;
    int GetPenetrationCount() const;
    float GetPenetrationDamageFallOff() const;
    float GetPenetrationDamageBonus() const;
    float GetExplosionRadius() const;
    float GetAccuracy() const;
    float GetRange() const;
    int GetStoppingPower() const;
    Weapon::DamageType GetDamageType() const;
    float GetBurningDamage() const;
    float GetReloadTime() const;
    int RollPellets() const;    // of one shot
    int GetClipSize() const;
    int GetMaxAmmo() const;

    // Firing.
    /// Asks for a shot; between two shots nothing happens.
    void Fire();
    void ResetFireLock();
    void PreventInstantFire(float seconds);
    /// A full magazine can fire at once, and begins a new burst.
    void EndShotPause();

    // Ammunition.
    int m_CurrentAmmoInClip = 0;
    int m_CurrentAmmo = 0;
    bool m_Reloading = false;
    void Reload();
    void StopReload();
    bool CanReload() const { return m_CurrentAmmoInClip < GetClipSize() && m_CurrentAmmo > 0; }
    bool IsAmmoOut() const { return m_CurrentAmmoInClip == 0 && m_CurrentAmmo == 0; }
    bool CanPickupAmmo() const { return m_CurrentAmmo < GetMaxAmmo(); }
    void GiveAmmo(int deployerViewID, AmmoGiveType ammoGiveType);
    /// Fills the reserve of this weapon and of the one built into it. The rounds in the clip stay as they are.
    void RefillReserve();
    void SyncAmmo();
    void ResetOverheat() { m_OverheatCount = 0; }

    WeaponEvent& OnFire() { return m_OnFire; }
    WeaponEvent& OnEmptyFire() { return m_OnEmptyFire; }
    WeaponDamageEvent& OnHit() { return m_OnHit; }
    WeaponHitEvent& OnHitOnce() { return m_OnHitOnce; }
    WeaponEvent& OnReload() { return m_OnReload; }
    WeaponEvent& OnReloadInsert() { return m_OnReloadInsert; }
    WeaponEvent& OnReloadFinish() { return m_OnReloadFinish; }
    WeaponEvent& OnBeforeDestroy() { return m_OnBeforeDestroy; }
    void RemoveAllListeners();

    void OnPooledObjectReturn() override;
    void WriteState(StateWriter& state) override;
    void ReadState(StateReader& state) override;

private:
    /// A pause between shots.
    struct Lock {
        bool IsSet = false;
        float Time = 0;
        float End = 0;    // seconds

        /// So much of it is over already.
        void Set(float seconds, float over = 0) { *this = {true, std::min(over, seconds), seconds}; }
        /// Returns whether it has just run out.
        bool Advance(float seconds);
        /// By how much the frame in which it ran out was too long; nothing from the next one on.
        float Excess() const { return IsSet ? 0 : std::max(Time - End, 0.0f); }
    };
    /// One shot on its way from the muzzle to those it hurts.
    struct Shot;

    // weapon_base.cpp: life and holder
    void OnCreate() override;
    void OnEnable() override;
    void OnFrame() override;
    void SetPhysics(bool on);
    void SyncOwner(int ownerViewID, bool pickup);
    void SyncNoOwner();
    void SyncCurrentAmmo(int inClip, int inReserve);
    void BroadcastDetachFromOwner();
    void WatchPickup();

    // weapon_attachments.cpp
    void SyncAttachmentsInternal(std::vector<uint8_t> types);
    void SyncSubWeapon(int subWeaponViewID);
    void ShowBeams(bool visible);
    WeaponBase& CreateSubWeapon(Equipment weapon, Vec2 position);

    // weapon_fire.cpp: the shot and its damage
    void EmptyFire();
    void FirePellets(Shot& shot);
    void FireRay(Shot& shot, Vec2 from, Vec2 direction);
    void FireExplosive(Shot& shot);
    void LaunchProjectile(const Shot& shot, Vec2 from, Vec2 direction);
    void LaunchProjectileInternal(Vec2 from, Vec2 direction, float damage, int stoppingPower, float range, int penetrationCount,
                                  float fallOff, float bonus, Weapon::SpecialDamageType special, float burningDamage);
    std::pair<Vec2, Vec2> Aim(float spread) const;
    bool CheckHit(Shot& shot, const RayHit& hit, float damage, Vec2 direction);
    void Resolve(Shot& shot);
    void ProcessDamage(const ValueList& message);
    void ProcessHeal(const ValueList& message);
    void HearOfHit(Vec2 place, float damage, bool counts);
    bool RollCritical() const;
    void LockAfterShot();
    void HandleShot();
    void Resound() const;
    void CreateExplosiveAmmoExplosion(Vec2 position);

    // weapon_stats.cpp
    float DamageTo(const Health& health, float damage, float distance) const;
    void ReadUpgrades();
    /// What the player has had done to weapons of this kind; 0 where the mode doesn't count it.
    float Upgrade(WeaponUpgradeType type) const;

    std::map<WeaponUpgradeType, float> m_Upgrades;    // an absolute change of the value
    WeaponData m_Template;                            // what a new user gets, whatever the last one changed
    bool m_Initialized = false;
    bool m_DestroyQueued = false;
    int m_DestroyCall = 0;    // a pending delayed call
    Ref<SceneObject> m_Owner;
    uint32_t m_ShootingMask = 0;
    uint64_t m_Attached = 0;
    bool m_IsAlreadyInPickupDistance = false;

    Lock m_FireLock, m_SwapFireLock, m_BurstFireLock;
    int m_BurstFired = 0;
    int m_OverheatCount = 0;
    bool m_TryingFire = false;
    Ref<WeaponEffects> m_Effects;
    Ref<WeaponReload> m_Reload;

    Multiplayer::PoseFollower m_Follower;    // of a weapon on the ground, which is where the master has it

    WeaponEvent m_OnFire, m_OnEmptyFire, m_OnReload, m_OnReloadInsert, m_OnReloadFinish, m_OnBeforeDestroy;
    WeaponDamageEvent m_OnHit;
    WeaponHitEvent m_OnHitOnce;
};
}
