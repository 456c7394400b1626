#pragma once

#include "game/characters/humanoid_base_controller.h"
#include "game/items/item_base.h"
#include "game/player/player_kit.h"

class Animator;
class Sprite;
class WorldLabel;
namespace Korvane {
enum class AmmoGiveType : uint8_t;
enum class ArmorRepairType : uint8_t;

class Agility;
class Emotes;
class PlayerSupplies;
class Protections;
class TakeDown;

/// The character of a player. The local player's character reads the controls. The other players' machines send what their characters do.
///
/// Other components of the same object do a part of the work: `Agility`, `PlayerSupplies`, `Emotes`, `Interactor`, `TakeDown`,
/// `Protections` and the perk abilities (`IPerkAbility`). Code that must run at the start or the end of each life subscribes to
/// `InGameManager::OnPlayerSpawned` or `OnPlayerDead`.
class PlayerController : public HumanoidBaseController {
public:
    using Base = HumanoidBaseController;

    /// The local player's character, or null before it has spawned.
    static Ref<PlayerController> Instance() { return s_Instance; }

    // Set by the object's template, in `content/templates`.
    Ref<SceneObject> m_RifleHolder, m_PistolHolder;    // one of them holds the second weapon while it isn't in the hands
    Ref<WorldLabel> m_WeaponName;                      // shown for a moment after each change of the weapon
    Ref<WorldLabel> m_RespawningText;                  // shown above a dead player: the seconds until the respawn
    Ref<Animator> m_Crosshair;                         // flashes when a shot has hit

    PlayerKit m_Kit;                 // renewed for each life; empty for other players' characters
    float m_MoveSpeed = 0.3f;        // 1 is 10 units a second
    bool m_ReactiveArmor = false;    // whether the player has reactive armor that hasn't exploded yet

    Korvane::Agility& Agility() const { return *m_Agility; }
    PlayerSupplies& Supplies() const { return *m_Supplies; }

    /// Removes the support units and weapons of a player who has left. `ownerViewID`: id of that player's character. Only for the master.
    void CleanupLeftPlayerFeatures(int ownerViewID);

    // Defined in player_controller.cpp.
    /// Lets the player control the character again. Throws an error if the character is dead.
    void SetControllable();
    void SetUncontrollable() { m_Control = false; }

    // Defined in player_loadout.cpp.
    /// Gets a new kit from the mode. Called before each life, and whenever the mode changes the kit.
    void RenewKit();
    /// Replaces both weapons by new ones from the kit.
    void EquipLoadout();
    /// Creates a weapon that belongs to this player, without attachments. `isCurrentWeapon`: whether the other machines put it into the
    /// character's hands; on this machine, the caller does that.
    Weapon::WeaponBase& CreateWeapon(Equipment weapon, bool isCurrentWeapon);
    /// Puts this weapon into the character's hands and destroys the one that was there.
    void ReplaceWeapon(Weapon::WeaponBase& weapon);
    /// Adds the reserve ammo that skills, gear, attachments and the perk give to both weapons.
    void AddBonusAmmo();

    // Defined in player_life.cpp.
    /// Makes the player invulnerable for this time. It doesn't shorten a running invulnerability, except that 0 ends it.
    void SetInvulnerable(float seconds);
    void RemoveInvulnerability() { SetInvulnerable(0); }
    /// Revives the player at this position, with full health and armor, new weapons, and a few seconds of invulnerability.
    void Respawn(Vec2 place);

    // Defined in player_movement.cpp.
    void Teleport(Vec2 position) override;
    /// Raised after each teleport, with the new position.
    Event<Vec2>& OnTeleport() { return m_OnTeleport; }
    bool Leaping() const;
    /// Whether the character faces left.
    bool Flipped() const { return m_Flipped; }
    float Movement() const { return m_Movement; }
    bool Crouching() const { return m_Crouching; }
    bool Sprinting() const { return m_Sprinting; }
    bool TacticalSprinting() const { return m_TacticalSprinting; }
    bool IsCrouchingWithoutMoving() const { return m_Crouching && m_Movement == 0; }

    // Defined in player_weapons.cpp.
    /// The second weapon, which isn't in the character's hands; may be null.
    Weapon::WeaponBase* AltWeapon() const { return m_AltWeapon.Get(); }
    /// Returns the weapons that the character carries: the one in hand, then the second one. A dead character has none.
    std::vector<Weapon::WeaponBase*> Weapons() const;
    /// Makes this weapon the second one, on this machine only. `BroadcastAltWeapon` sends it to the others.
    void SetAltWeapon(Weapon::WeaponBase& weapon);
    void BroadcastAltWeapon();
    Event<Weapon::WeaponBase&>& OnSwapWeapon() { return m_OnSwapWeapon; }
    /// Takes the weapon out of the character's hands, because another player has picked it up first, and draws the second one.
    void LoseWeapon();
    // Weapons on the ground call these when they come into the character's reach, and when they leave it.
    void OnWeaponInRange(Weapon::WeaponBase& weapon);
    void OnWeaponOutRange(Weapon::WeaponBase& weapon);
    void StopReload();

private:
    // Defined in player_controller.cpp.
    void OnCreate() override;
    void OnEnable() override;
    void OnInitialize() override;
    void OnFrame() override;
    void OnPhysicsStep() override;
    void OnLateFrame() override;
    Routine CoEnterMatch();
    void Bind();
    void BindLocalPlayer();
    void ApplyKit();
    void StartRegeneration();
    void StopRegeneration();
    void UpdateLayerToAlly();
    void UpdateGameSettings();
    bool CanPlayEmotes() const;
    void HandleActions();
    void UpdateCrouching();
    void TakeDownOrInteract();
    void UsePerkAbility();
    void HideLabelsOverOthers();

    // Defined in player_movement.cpp.
    void HandleLeapInput();
    void Walk();
    void UseTacticalSprintStamina(bool isTacticalSprint);
    void Run(float speed);
    void SetFlipped(bool flipped) { m_Flipped = flipped; }
    void UpdateFacing();

    // Defined in player_damage.cpp: the damage of a hit, and the effects of hits, healing and repairs
    float CalculateHealthDamage(const Weapon::DamageInfo& hit) override;
    float CalculateArmorDamage(const Weapon::DamageInfo& hit) override;
    // Each of these functions returns the damage that is left after one group of protections.
    float ReduceByEquipment(float damage, Weapon::DamageType damageType) const;
    float ReduceByPerk(float damage, Weapon::DamageType damageType, const NetworkIdentity* attacker) const;
    float ReduceByShield(float damage, Weapon::DamageType damageType, const NetworkIdentity* attacker) const;
    float ReduceBySkills(float damage) const;
    bool IsLethalDespiteArmor(float damage) const;
    bool TryPreventDeath();
    bool DoesShieldProtect(Weapon::DamageType damageType, const NetworkIdentity* attacker) const;
    int GetDodgeChance() const;
    void HandleHit(Korvane::Health& health, const Weapon::DamageInfo& damageInfo);
    void HandleArmorHit(Korvane::Armor& armor, Weapon::DamageType damageType, float damage);
    void HandleHeal(Korvane::Health& health, int healerViewID, HealthHealType healType, float amount);
    void HandleArmorRepair(Korvane::Armor& armor, ArmorRepairType repairType, float amount);

    // Defined in player_life.cpp: death, respawn, and the rewards for kills
    void OnBeforeDead() override;
    void OnDead(Weapon::DamageType damageType, float damageGiverDistance) override;
    void SyncDead(bool carnage, std::string amputatedPartName) override;
    void EndLife();
    void AwaitRespawn();
    Routine CoStartRespawnTimer(int seconds);
    void ShowRespawnTimer(int seconds);
    Routine CoShowRespawnTimer(int seconds);
    void HandlePlayerRespawn();
    void ProcessKill(int weaponViewID, Weapon::WeaponType weaponType, std::vector<int> killed);
    void RewardKill(Weapon::WeaponType weaponType, int killedViewID, int killsAtOnce);
    void HealForGrenadeKill(int killsAtOnce);

    // Defined in player_loadout.cpp.
    Weapon::WeaponBase& CreateSecondWeapon();
    int CountBonusRounds(const Weapon::WeaponBase& weapon) const;

    // Defined in player_weapons.cpp.
    /// What the fire buttons request in this frame, and to which side they turn the character.
    struct FireInput {
        bool FacesLeft, Fires, FiresGadget;
    };
    FireInput ReadFireInput() const;
    void HandleFireInput();
    void OnWeaponPickUp(Weapon::WeaponBase& weapon) override;
    void OnWeaponDrop(Weapon::WeaponBase& weapon) override;
    void SubscribeToWeapon(Weapon::WeaponBase& weapon);
    void HandleWeaponFire(Weapon::WeaponBase& weapon);
    void HandleWeaponEmptyFire(Weapon::WeaponBase& weapon);
    void SwapWeaponIfEmpty(const Weapon::WeaponBase& weapon);
    void HandleGadgetWeaponFire(Weapon::WeaponBase& weapon);
    void PlayBulletImpactSound(Weapon::WeaponBase& weapon, Vec2 place);
    bool TryUseBackupAmmoPack(Weapon::WeaponBase& weapon);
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
    bool m_Control = true;             // whether the player can control the character
    double m_InvulnerableUntil = 0;    // on the clock of `Time::Now`
    RoutineHandle m_CoStartRespawnTimer, m_CoShowRespawnTimer;

    bool m_Crouching = false, m_Sprinting = false;
    bool m_TacticalSprinting = false;    // whether a tactical sprint uses stamina in this frame
    float m_Movement = 0;                // speed to the right, for the next physics step; 1 is 10 units a second
    bool m_Flipped = false;              // whether the character faces left
    bool m_PreviousFlipped = false;      // the last value of `m_Flipped` that was sent to the other machines
    Event<Vec2> m_OnTeleport;

    Ref<Weapon::WeaponBase> m_AltWeapon;
    std::vector<Ref<Weapon::WeaponBase>> m_WeaponsInRange;    // on the ground; the player can take the one at the end of the list
    Event<Weapon::WeaponBase&> m_OnSwapWeapon;
    RoutineHandle m_CoShowWeaponName;
    bool m_BackupAmmoPackUsed = false;
};
}
