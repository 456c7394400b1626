#pragma once

#include "game/characters/humanoid_base_controller.h"
#include "game/items/item_base.h"
#include "game/player/player_kit.h"

class Animator;
class Sprite;
class WorldLabel;
namespace Korvane {
enum class ArmorRepairType : uint8_t;

class Agility;
class Emotes;
class PlayerSupplies;
class Protections;
class TakeDown;

/// The soldier that a player steers. Only the one who plays at this machine reads the controls; another player's soldier
/// follows what that player's machine tells.
///
/// Some duties are components of their own on the same object: `Agility`, `PlayerSupplies`, `Emotes`, `Interactor`, `TakeDown`,
/// `Protections`. A perk's ability is one more, an `IPerkAbility`. What has to begin and end with each of his lives listens to
/// `InGameManager::OnPlayerSpawned` and `OnPlayerDead`; `Teleport` raises `OnTeleport` for those who go with him.
class PlayerController : public HumanoidBaseController {
public:
    using Base = HumanoidBaseController;

    /// The one at this machine; none until he has spawned.
    static Ref<PlayerController> Instance() { return s_Instance; }

    // Set by the template.
    Ref<SceneObject> m_RifleHolder, m_PistolHolder;    // where the second weapon hangs
    Ref<WorldLabel> m_WeaponName;                      // for a moment, after each change
    Ref<WorldLabel> m_RespawningText;                  // above the fallen: the seconds until he is back
    Ref<Animator> m_Crosshair;                         // flashes when a shot has hit

    PlayerKit m_Kit;                 // of this life; a friend's is empty here
    float m_MoveSpeed = 0.3f;        // that of `CharacterMovementController::Move`
    bool m_ReactiveArmor = false;    // still to explode

    Korvane::Agility& Agility() const { return *m_Agility; }
    PlayerSupplies& Supplies() const { return *m_Supplies; }

    /// For the master: what a leaving player has put up goes with him.
    void CleanupLeftPlayerFeatures(int ownerViewID);

    // player_controller.cpp: his start, and the order of a frame
    /// Gives the controls back to the living; the dead have none.
    void SetControllable();
    void SetUncontrollable() { m_Control = false; }

    // player_loadout.cpp
    /// Asks the mode what he brings: before each life, and when the mode has changed its mind.
    void RenewKit();
    /// Both new, out of his kit.
    void TakeWeapons();
    /// One for him alone, for his hand or his back. Whoever makes it fits it out.
    Weapon::WeaponBase& CreateWeapon(Equipment weapon, bool intoHand);
    /// Into his hand; what he held is gone.
    void ReplaceWeapon(Weapon::WeaponBase& weapon);
    /// More in reserve for both weapons, if he has learned or wears something for it.
    void TakeSpareRounds();

    // player_life.cpp
    /// Nothing hurts him for a while; a later call counts anew.
    void SetInvulnerable(float seconds);
    void RemoveInvulnerability() { SetInvulnerable(0); }
    /// Back from the dead at this place: whole, armed, and safe for a moment.
    void Respawn(Vec2 place);

    // player_movement.cpp
    void Teleport(Vec2 position) override;
    Event<Vec2>& OnTeleport() { return m_OnTeleport; }
    bool Leaping() const;
    bool Flipped() const { return m_Flipped; }
    float Movement() const { return m_Movement; }
    bool Crouching() const { return m_Crouching; }
    bool Sprinting() const { return m_Sprinting; }
    bool TacticalSprinting() const { return m_TacticalSprinting; }
    bool IsCrouchingStill() const { return m_Crouching && m_Movement == 0; }

    // player_weapons.cpp
    /// The one he isn't holding.
    Weapon::WeaponBase* AltWeapon() const { return m_AltWeapon.Get(); }
    void SetAltWeapon(Weapon::WeaponBase& weapon);
    void BroadcastAltWeapon();
    Weapon::WeaponEvent& OnSwapWeapon() { return m_OnSwapWeapon; }
    /// A friend was quicker: he goes on with his second one.
    void LoseWeapon();
    /// A weapon on the ground came into his reach, or left it.
    void OnWeaponInRange(Weapon::WeaponBase& weapon);
    void OnWeaponOutRange(Weapon::WeaponBase& weapon);
    void StopReload();

private:
    // player_controller.cpp
    void OnCreate() override;
    void OnInitialize() override;
    void OnFrame() override;
    void OnPhysicsStep() override;
    void OnLateFrame() override;
    Routine CoEnterMatch();
    void Bind();
    void BindOwner();
    void PutOnKit();
    void StartRegeneration();
    void StopRegeneration();
    void UpdateLayerToAlly();
    void UpdateGameSettings();
    bool CanPlayEmotes() const;
    void HandleActions();
    void UsePerkAbility();

    // player_movement.cpp
    void HandleLeapInput();
    void Walk();
    void Run(float speed);
    void SetFlipped(bool flipped) { m_Flipped = flipped; }
    void ShowFacing();

    // player_damage.cpp: what a hit does to him, and how he feels it
    float CalculateHealthDamage(const Weapon::DamageInfo& hit) override;
    float CalculateArmorDamage(const Weapon::DamageInfo& hit) override;
    float Resist(const NetworkIdentity* attacker, float damage, Weapon::DamageType damageType) const;
    float ResistWithPerk(const NetworkIdentity* attacker, float damage, Weapon::DamageType damageType) const;
    float ResistWithShield(const NetworkIdentity* attacker, float damage, Weapon::DamageType damageType) const;
    float ResistWithSkills(float damage) const;
    int GetDodgeChance() const;
    bool IsNearDeath() const;
    void HandleHit(Korvane::Health& health, const Weapon::DamageInfo& damageInfo);
    void HandleArmorHit(Korvane::Armor& armor, Weapon::DamageType damageType, float damage);
    void HandleHeal(Korvane::Health& health, int healerViewID, HealthHealType healType, float amount);
    void HandleArmorRepair(Korvane::Armor& armor, ArmorRepairType repairType, float amount);

    // player_life.cpp: his end, his way back, and what his kills bring him
    void OnBeforeDead() override;
    void OnDead(Weapon::DamageType damageType, float damageGiverDistance) override;
    void SyncDead(bool carnage, std::string amputatedPartName) override;
    void EndLife();
    Routine CoStartRespawnTimer(int seconds);
    void ShowRespawnTimer(int seconds);
    Routine CoShowRespawnTimer(int seconds);
    void HandlePlayerRespawn();
    void ProcessKill(int weaponViewID, Weapon::WeaponType weaponType, std::vector<int> killed);
    void RewardKill(Weapon::WeaponType weaponType, int killedViewID, int count);

    int CountSpareRounds(const Weapon::WeaponBase& weapon) const;    // player_loadout.cpp

    // player_weapons.cpp
    /// What the fire buttons ask for, and which way they turn him.
    struct FireInput {
        bool FacesLeft, Fires, FiresGadget;
    };
    FireInput ReadFireInput() const;
    void HandleFireInput();
    void OnWeaponPickUp(Weapon::WeaponBase& weapon) override;
    void OnWeaponDrop(Weapon::WeaponBase& weapon) override;
    void ListenTo(Weapon::WeaponBase& weapon);
    void HandleWeaponFire(Weapon::WeaponBase& weapon);
    void HandleWeaponEmptyFire(Weapon::WeaponBase& weapon);
    void HandleGadgetWeaponFire(Weapon::WeaponBase& weapon);
    void PlayBulletImpactSound(Weapon::WeaponBase& weapon, Vec2 place);
    bool UseBackupAmmoPack(Weapon::WeaponBase& weapon);
    void SwitchWeapon();
    void SwapWeapon();
    void SyncAltWeapon(int weaponViewID);
    void CheckReload();
    void StopReloadOf(Weapon::WeaponBase* weapon);
    void GiveAmmo(int deployerViewID, AmmoGiveType ammoGiveType);
    bool MayTake(const Weapon::WeaponBase& weapon) const;
    void ShowWeaponInRange() const;
    void ShowWeaponName(const Weapon::WeaponBase& weapon);
    Routine CoShowWeaponName(std::string name);

    inline static Ref<PlayerController> s_Instance;
    Ref<Korvane::Agility> m_Agility;
    Ref<PlayerSupplies> m_Supplies;
    Ref<Emotes> m_Emotes;
    Ref<Protections> m_Protections;
    Ref<TakeDown> m_TakeDown;
    bool m_Control = true;
    double m_InvulnerableUntil = 0;
    RoutineHandle m_CoStartRespawnTimer, m_CoShowRespawnTimer;

    bool m_Crouching = false, m_Sprinting = false, m_TacticalSprinting = false;
    float m_Movement = 0;                                 // to the side, for the next physics step
    bool m_Flipped = false, m_PreviousFlipped = false;    // facing left, and as the others know it
    Event<Vec2> m_OnTeleport;

    Ref<Weapon::WeaponBase> m_AltWeapon;
    std::vector<Ref<Weapon::WeaponBase>> m_WeaponsInRange;    // the last is offered first
    Weapon::WeaponEvent m_OnSwapWeapon;
    RoutineHandle m_CoShowWeaponName;
    bool m_BackupAmmoPackUsed = false;
};
}
