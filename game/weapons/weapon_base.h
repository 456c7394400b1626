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

/// The source of new ammo, which decides how much a weapon gets. Sent as one byte.
enum class AmmoGiveType : uint8_t {
    AmmoBox = 0,           // found on the ground
    SupportAmmoBox = 1,    // deployed by a player
    Initialize = 2,        // given by the game mode, which refills the reserve
};
}

namespace Korvane::Weapon {
class WeaponBase;
class WeaponEffects;
class WeaponReload;
using WeaponEvent = Event<WeaponBase&>;
using WeaponDamageEvent = Event<WeaponBase&, float /*damage*/>;
using WeaponHitEvent = Event<WeaponBase&, Vec2 /*targetPosition*/>;

inline int ShareOfRounds(int rounds, float share) { return static_cast<int>(static_cast<float>(rounds) * share); }

/// A weapon: a firearm, a launcher, a melee weapon, or the bare hands of a zombie. It is held by a character or lies on the ground.
///
/// The machine that controls the holder fires the weapon and works out whom it hits. The master applies the damage, and all machines show
/// the shot and play its sound. The same object has a `WeaponEffects` and a `WeaponReload` component, and a child "Sprite" that contains
/// the visible parts, such as "Muzzleflash" and "Magazine".
class WeaponBase : public NetworkComponent, public IPooledObject, public WeaponData {
public:
    explicit WeaponBase(const WeaponData& data) : WeaponData(data), m_InitialData(data) {}

    WeaponEffects& Effects() const { return *m_Effects; }

    // Creation and removal.

    /// Creates a weapon on all machines. It has no holder yet.
    static WeaponBase& Create(Equipment weapon, Vec2 position = {});
    /// Resets a weapon that was taken from the object pool. Further calls do nothing until it has returned there.
    void Initialize();
    /// Removes the weapon from all machines after some seconds, unless it is picked up before.
    void QueueDestroy(float seconds);
    void CancelDestroy();
    /// Removes the weapon and its sub-weapon from all machines.
    void DestroyImmediate();
    bool DestroyQueued() const { return m_DestroyQueued; }

    // The holder: the character that has the weapon, which the functions call its owner. A sub-weapon has the holder of its parent weapon.

    Ref<SceneObject> Owner() const { return m_ParentWeapon ? m_ParentWeapon->Owner() : m_Owner; }
    void SetOwner(Ref<SceneObject> owner);
    BaseCharacterController* OwnerController() const;
    HumanoidBaseController* OwnerHumanoid() const;
    bool HasOwnerBallisticShield() const;
    /// Sends to the other machines which character has taken the weapon, or that nobody holds it any more. `pickup`: whether it becomes the
    /// character's current weapon there.
    void BroadcastOwner(bool pickup = true);
    /// Drops the weapon on all machines.
    void DetachFromOwner() { Send("BroadcastDetachFromOwner", To::All); }
    void EnablePhysics() { SetPhysicsEnabled(true); }
    void DisablePhysics() { SetPhysicsEnabled(false); }
    /// Whether the player with this number owns the holder, or the weapon itself if nobody holds it. The network owner of a held weapon is
    /// always the master, so `OwnerNumber` doesn't answer this question.
    bool IsControlledBy(int playerNumber) const;
    /// The view id of the holder, or 0.
    int GetOwnerViewID() const;
    /// Whether the holder is on the players' side. Also true for players.
    bool IsOwnerAlly() const;
    /// Whether any player of the match holds the weapon.
    bool IsOwnedByPlayer() const;
    bool IsOwnedByLocalPlayer() const;
    /// The kit of the local player, if that player holds the weapon. Otherwise an empty kit, which gives no bonuses.
    const PlayerKit& Kit() const;

    Ref<SceneObject> m_ShootPoint;    // the muzzle, a child of the holder's figure
    /// The object at whose position, and in whose direction, the weapon fires.
    SceneObject& ShootPoint() const;
    void SetShootingMask(uint32_t layers) { m_ShootingMask = layers; }
    /// The layers of the objects that a shot can hit.
    uint32_t ShootingMask() const;
    Ref<WeaponBase> m_ParentWeapon;    // the weapon that this one is mounted on
    Ref<WeaponBase> m_SubWeapon;       // the second weapon, below the barrel of this one
    float m_DamageMultiplier = 1;      // multiplies the damage of all shots; set by the game mode

    // Attachments.

    bool IsAttached(WeaponAttachmentType type) const { return (m_AttachmentBits >> static_cast<int>(type) & 1) != 0; }
    /// Mounts an attachment. Logs a warning and does nothing if the weapon can't take it.
    void AttachAttachment(WeaponAttachmentType type);
    /// Mounts a gadget from the shop. `preview`: the gadget is only shown; no sub-weapon is created, and the magazine isn't refilled.
    void SetAttachmentByEquipment(Equipment gadget, bool preview = false);
    /// Mounts random attachments, at most one at each position. The higher the difficulty, the more there are.
    void SetRandomAttachments();
    /// Sends the mounted attachments to the other machines.
    void SyncAttachments();
    // Show and hide the beams of laser sights.
    void TurnOnGadgets() { SetBeamsVisible(true); }
    void TurnOffGadgets() { SetBeamsVisible(false); }

    // The sub-weapon: a second weapon below the barrel.

    /// Creates the sub-weapon for this attachment. Returns null if it doesn't fit on this weapon.
    WeaponBase* CreateUnderBarrelWeapon(WeaponAttachmentType type);
    /// Creates the sub-weapon that the weapon table names in `m_EmbeddedSubWeapon`, if any.
    void CreateEmbeddedSubWeapon();
    void SetSubWeapon(WeaponBase& subWeapon);

    // The values that count in battle: those of `WeaponData` with the bonuses of attachments, upgrades, perks and skills.

    /// In a match: whether the weapon bonuses of the local player's perk apply to this weapon.
    bool IsPerkWeapon() const;
    /// Returns the sum of what the mounted attachments add to this value: shares of it, or numbers (see `WeaponStat`).
    float GetAttachmentChange(WeaponStat stat) const;
    float GetDamage() const;
    /// The time between two shots, in seconds.
    float GetFireRate() const;
    int GetPenetrationCount() const;
    float GetPenetrationDamageFallOff() const;
    float GetPenetrationDamageBonus() const;
    float GetExplosionRadius() const;
    /// The spread: 0 is perfectly accurate (see `m_Accuracy`).
    float GetAccuracy() const;
    float GetRange() const;
    int GetStoppingPower() const;
    Weapon::DamageType GetDamageType() const;
    float GetBurningDamage() const;
    float GetReloadTime() const;
    /// Returns the number of pellets of the next shot. With a privilege, a random part of the shots has twice as many.
    int RollPelletCount() const;
    int GetClipSize() const;
    /// The maximum of the reserve ammo, with bonuses.
    int GetMaxAmmo() const;

    // Firing.

    /// Fires a shot if the weapon is ready. Call it in each frame in which the trigger is held.
    void Fire();
    /// Lets the weapon fire immediately, even if it has just fired or was just drawn. A burst that has begun isn't affected.
    void ResetFireLock();
    /// Prevents a weapon that was just drawn from firing for this time.
    void PreventInstantFire(float seconds);
    /// Ends the current burst and all locks except `m_SwapFireLock`. Called when a new magazine is loaded.
    void EndShotLocks();

    // Ammo.

    int m_CurrentAmmoInClip = 0;
    int m_CurrentAmmo = 0;    // in reserve
    bool m_Reloading = false;
    void Reload();
    void StopReload();
    bool CanReload() const { return m_CurrentAmmoInClip < GetClipSize() && m_CurrentAmmo > 0; }
    bool IsAmmoOut() const { return m_CurrentAmmoInClip == 0 && m_CurrentAmmo == 0; }
    bool CanPickupAmmo() const { return m_CurrentAmmo < GetMaxAmmo(); }
    /// Adds ammo to the reserve of this weapon and of its sub-weapon. `deployerViewID`: only for `AmmoGiveType::SupportAmmoBox`, the id of
    /// the character whose player has deployed the box.
    void GiveAmmo(AmmoGiveType source, int deployerViewID = 0);
    /// Adds rounds to the reserve of this weapon, even beyond its maximum.
    void AddReserveAmmo(int rounds);
    /// Fills the reserve of this weapon and of its sub-weapon, but not their magazines.
    void RefillReserve();
    /// Sends the current ammo to the other machines, if the local player holds the weapon.
    void SyncAmmo();
    void ResetOverheat() { m_OverheatCount = 0; }

    WeaponEvent& OnFire() { return m_OnFire; }
    /// Raised when the trigger is pulled without ammo in the magazine.
    WeaponEvent& OnEmptyFire() { return m_OnEmptyFire; }
    /// Raised for each target of a shot, but not for the targets of projectiles.
    WeaponDamageEvent& OnHit() { return m_OnHit; }
    /// Raised once for each shot that hits, with the position of one target. Exception: a projectile may raise it for each target
    /// that it hits.
    WeaponHitEvent& OnHitOnce() { return m_OnHitOnce; }
    WeaponEvent& OnReload() { return m_OnReload; }
    WeaponEvent& OnReloadInsert() { return m_OnReloadInsert; }
    WeaponEvent& OnReloadFinish() { return m_OnReloadFinish; }
    /// Raised on the master, before it removes the weapon.
    WeaponEvent& OnBeforeDestroy() { return m_OnBeforeDestroy; }
    /// Removes the listeners of all events except `OnBeforeDestroy`. Called when the holder lets go of the weapon.
    void RemoveAllListeners();

    void OnPooledObjectReturn() override;
    void WriteState(StateWriter& state) override;
    void ReadState(StateReader& state) override;

private:
    /// Prevents firing for some seconds.
    struct FireLock {
        bool IsActive = false;
        float ElapsedSeconds = 0;
        float Duration = 0;          // seconds
        float SecondsTooLate = 0;    // in the frame in which the lock ends: how long ago it should have ended; otherwise 0

        /// `elapsedSeconds`: how much of the duration counts as over already.
        void Start(float duration, float elapsedSeconds = 0) { *this = {true, std::min(elapsedSeconds, duration), duration}; }
        /// Called in each frame, which took `seconds`. Returns true in the frame in which the lock ends.
        bool Advance(float seconds);
    };
    struct Shot;

    // Defined in weapon_base.cpp:
    void OnCreate() override;
    void OnEnable() override;
    void OnFrame() override;
    void SetPhysicsEnabled(bool isEnabled);
    void SyncOwner(int ownerViewID, bool pickup);
    void RefuseHolder(int secondPlayer);
    void SyncNoOwner();
    void SyncCurrentAmmo(int inClip, int inReserve);
    void BroadcastDetachFromOwner();
    void UpdatePickupRange();
    int CountGivenRounds(AmmoGiveType source, int deployerViewID) const;

    // Defined in weapon_attachments.cpp:
    void SyncAttachmentsInternal(std::vector<uint8_t> types);
    void SyncSubWeapon(int subWeaponViewID);
    void SetBeamsVisible(bool isVisible);
    WeaponBase& CreateSubWeapon(Equipment weapon, Vec2 position);

    // Defined in weapon_fire.cpp:
    Shot PrepareShot();
    void AddHeatDamage(Shot& shot);
    void ReplacePelletsBySlug(Shot& shot) const;
    void EmptyFire();
    void FirePellets(Shot& shot);
    void FireRay(Shot& shot, Vec2 muzzle, Vec2 direction);
    void FirePenetratingRay(Shot& shot, Vec2 start, Vec2 direction);
    void FireExplosive(Shot& shot);
    void LaunchProjectile(const Shot& shot, Vec2 from, Vec2 direction);
    void LaunchProjectileInternal(Vec2 from, Vec2 direction, float damage, int stoppingPower, float range, int penetrationCount,
                                  float fallOff, float bonus, Weapon::SpecialDamageType special, float burningDamage);
    std::pair<Vec2 /*muzzle*/, Vec2 /*direction*/> AimAtRandom(float spread) const;
    bool TryAddHit(Shot& shot, const RayHit& hit, float damage, Vec2 direction);
    void ApplyHits(const Shot& shot);
    void ApplyEffectsBesidesDamage(Health& target, float damage);
    void ProcessDamage(const ValueList& arguments);
    void ProcessHeal(const ValueList& message);
    void HandleProjectileHit(Vec2 targetPosition, float damage, bool countsForRecord);
    bool RollCritical() const;
    void LockAfterShot();
    void AdvanceLocks();
    void HandleShot();
    void AlertGuards() const;
    void CreateExplosiveAmmoExplosion(Vec2 position);

    // Defined in weapon_stats.cpp:
    float WithPerkDamageBonuses(float damage) const;
    float WithPerkReloadBonuses(float seconds) const;
    float DamageToTarget(const Health& target, float damage, float distance) const;
    void ReadUpgrades();
    float UpgradeBonus(WeaponUpgradeType type) const;

    std::map<WeaponUpgradeType, float> m_UpgradeBonuses;    // amounts, not shares: for example seconds of the reload time
    WeaponData m_InitialData;                               // copied into the weapon at each `Initialize`
    bool m_Initialized = false;
    bool m_DestroyQueued = false;
    int m_DestroyCall = 0;    // the delayed call that `QueueDestroy` has started, for `CancelCall`
    Ref<SceneObject> m_Owner;
    uint32_t m_ShootingMask = 0;
    uint64_t m_AttachmentBits = 0;               // one bit for each `WeaponAttachmentType`
    bool m_IsAlreadyInPickupDistance = false;    // whether the local player was near enough in the last frame

    // The weapon can't fire while one of these three locks is active.
    FireLock m_FireLock;          // after each shot, except within a burst; when the weapon is drawn, a new time replaces the old one
    FireLock m_SwapFireLock;      // after each shot, too; drawing the weapon never shortens it
    FireLock m_BurstFireLock;     // between two shots of a burst
    int m_BurstFired = 0;         // shots of the current burst so far
    int m_OverheatCount = 0;      // shots since the last reload, each of which raises the damage with the `HeatDamage` privilege
    bool m_TryingFire = false;    // whether `Fire` was called in this frame
    Ref<WeaponEffects> m_Effects;
    Ref<WeaponReload> m_Reload;

    Multiplayer::PoseFollower m_PoseFollower;    // on other machines than the master: moves a weapon that lies on the ground

    WeaponEvent m_OnFire, m_OnEmptyFire, m_OnReload, m_OnReloadInsert, m_OnReloadFinish, m_OnBeforeDestroy;
    WeaponDamageEvent m_OnHit;
    WeaponHitEvent m_OnHitOnce;
};
}
