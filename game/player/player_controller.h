#pragma once

#include "game/characters/humanoid_base_controller.h"
#include "game/items/item_base.h"

class WorldLabel;

namespace Korvane {
/// The soldier that a player steers. Only the one who plays at this machine reads the controls; another player's soldier
/// follows what that player's machine tells.
class PlayerController : public HumanoidBaseController {
public:
    using Base = HumanoidBaseController;

    /// The one at this machine; none until he has spawned.
    static Ref<PlayerController> Instance() { return s_Instance; }

    // Set by the template.
    Ref<SceneObject> m_RifleHolder, m_PistolHolder;    // where the second weapon hangs
    Ref<WorldLabel> m_WeaponName;                      // for a moment, after each change

    // Set by the mode.
    float m_MoveSpeed = 0.3f;    // that of `CharacterMovementController::Move`
    float m_MaxStamina = 100, m_StaminaRecoveryAmount = 20;    // a second
    int m_MaxGrenades = 2;
    bool m_ReactiveArmor = false;    // still to explode

    /// For the master: what a leaving player has put up goes with him.
    void CleanupLeftPlayerFeatures(int ownerViewID) {}

    /// Gives the controls back to the living; the dead have none.
    void SetControllable();
    void SetUncontrollable() { m_Control = false; }
    /// Back from the dead, whole, with empty hands and a moment without harm.
    void RespawnSinglePlayer(Vec3 place);
    void Teleport(Vec3 position) override;
    /// Nothing hurts him for a while; a later call counts anew.
    void SetInvulnerable(float seconds);

    bool Leaping() const { return m_Leaping; }
    bool Flipped() const { return m_Flipped; }
    float Movement() const { return m_Movement; }
    float Stamina() const { return m_Stamina; }
    bool IsCrouchingStill() const { return m_Crouching && m_Movement == 0; }

    /// The one he isn't holding.
    Weapon::WeaponBase* AltWeapon() const { return m_AltWeapon.Get(); }
    void SetAltWeapon(Weapon::WeaponBase& weapon);
    void BroadcastAltWeapon();
    Weapon::WeaponEvent& OnSwapWeapon() { return m_OnSwapWeapon; }
    /// A weapon on the ground came into his reach, or left it.
    void OnWeaponInRange(Weapon::WeaponBase& weapon);
    void OnWeaponOutRange(Weapon::WeaponBase& weapon);

    // What he carries; the first is used first.
    const std::vector<Equipment>& Grenades() const { return m_Grenades; }
    const std::vector<Equipment>& HealItems() const { return m_HealItems; }
    void AddGrenade(Equipment grenade) { m_Grenades.push_back(grenade); }
    void AddHealItem(Equipment item) { m_HealItems.push_back(item); }
    /// With each pick-up in his reach, taken or not.
    Events::ItemEvent& OnItemPickup() { return m_OnItemPickup; }

private:
    // player_controller.cpp: his life, and the order of a frame
    void OnCreate() override;
    void OnInitialize() override;
    void OnFrame() override;
    void OnPhysicsStep() override;
    void OnLateFrame() override;
    void OnBeforeDead() override;
    void OnDead(Weapon::DamageType damageType, float damageGiverDistance) override;
    void SyncDead(bool carnage, std::string amputatedPartName) override;
    float CalculateHealthDamage(const NetworkIdentity* attacker, float value, Weapon::DamageType damageType) override;
    Routine CoWaitDependencies();
    void Bind();
    void ProcessKill(int weaponViewID, uint8_t weaponType, std::vector<int> killed);

    // player_movement.cpp
    void HandleLeapInput();
    void Walk();
    void Run(float speed);
    void UpdateStamina();
    void DrainStamina(float amount);
    void TryEvasiveJump();
    void HandleLeapMovement();
    void SetFlipped(bool flipped) { m_Flipped = flipped; }
    void ShowFacing();

    // player_weapons.cpp
    void OnWeaponPickUp(Weapon::WeaponBase& weapon) override;
    void OnWeaponDrop(Weapon::WeaponBase& weapon) override;
    void HandleFireInput();
    void SwapIfEmpty(Weapon::WeaponBase& weapon);
    void HandleWeaponDestroy(Weapon::WeaponBase& weapon) { OnWeaponOutRange(weapon); }
    void SwitchWeapon();
    void SwapWeapon();
    void SyncAltWeapon(int weaponViewID);
    void CheckReload();
    void StopReload();
    bool MayTake(const Weapon::WeaponBase& weapon) const;
    void ShowWeaponInRange() const;
    void ShowWeaponName(const Weapon::WeaponBase& weapon);
    Routine CoShowWeaponName(std::string name);

    // player_supplies.cpp
    void ThrowGrenade();
    void UseHealItem();
    Routine CoThrowGrenade(Equipment grenade);
    void CreateGrenade(int16_t grenade, Vec3 from, Vec2 force, float damage, float radius);
    void SetGrenadeExploded(int) { m_DeployedGrenades = std::max(m_DeployedGrenades - 1, 0); }

    inline static Ref<PlayerController> s_Instance;
    bool m_DependenciesLoaded = false;
    bool m_Control = true;
    double m_InvulnerableUntil = 0;

    bool m_Crouching = false;
    float m_Movement = 0;                            // to the side, for the next physics step
    bool m_Flipped = false, m_PreviousFlipped = false;    // facing left, and as the others know it
    float m_Stamina = 100;
    bool m_TacticalSprinting = false;
    bool m_Leaping = false, m_LeapLeft = false;
    float m_LeapingTime = 0, m_LeapingEndTime = 0;    // seconds
    float m_CurrentLeapingSpeed = 0;

    Ref<Weapon::WeaponBase> m_AltWeapon;
    std::vector<Ref<Weapon::WeaponBase>> m_WeaponsInRange;    // the last is offered first
    Weapon::WeaponEvent m_OnSwapWeapon;
    RoutineHandle m_CoShowWeaponName;

    std::vector<Equipment> m_Grenades, m_HealItems;
    bool m_IsThrowingGrenade = false;
    int m_DeployedGrenades = 0;    // his own that still lie about
    Events::ItemEvent m_OnItemPickup;
};
}
