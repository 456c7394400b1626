#pragma once

#include "game/ai/gunnery.h"
#include "game/kinds/equipment.h"
#include "game/kinds/unit_interfaces.h"

namespace Korvane {
class AirDrop;

/// Base class of all vehicles and fixed guns. Their built-in weapon sits on a gun that turns to the closest opponent and fires by itself.
/// The derived class moves the vehicle.
class VehicleBase : public BaseCharacterController, public AI::IAttackable {
public:
    // Set in `content/templates`.
    Ref<SceneObject> m_MeshRoot;    // the body; it is mirrored when the vehicle faces left
    Ref<SceneObject> m_Gun;         // the part that turns to the target; the weapon is mounted on it
    Equipment m_EmbeddedWeapon{};
    bool m_CanFlip = true;                // false: the vehicle never turns round; only its gun turns to targets behind it
    float m_GunRotatingSpeed = 1;         // share of the remaining angle by which the gun turns in a second
    std::string m_DestroyedPrefabName;    // name of the pool that contains the wreck; "" if there is none
    float m_WreckSeconds = 20;            // how long the wreck stays; 0: until the end of the match

    void SetAttackDistance(float units) override { m_Gunnery.m_AttackDistance = units; }
    void SetPredelayTimeToAttack(float seconds) override { m_Gunnery.m_PredelayTimeToAttack = seconds; }
    bool m_TrackTarget = false;    // whether the vehicle looks for opponents

    /// Creates the built-in weapon. The master must call this after each spawn.
    Weapon::WeaponBase& GenerateEmbeddedWeapon();
    void DropCurrentWeapon() override {}    // the weapon is built in

    // Derived classes with more values write and read their own values first, and then call these.
    void WriteState(StateWriter& state) override { state.Write(m_GunAngle); }
    void ReadState(StateReader& state) override { m_GunAngle = state.Read<float>(); }

protected:
    void OnCreate() override;
    void OnInitialize() override { BeginCombat(); }
    void OnReinitialize() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnWeaponPickUp(Weapon::WeaponBase& weapon) override;
    void OnDead(Weapon::DamageType damageType, float damageGiverDistance) override;

    /// Whether this machine is the master, and the vehicle is alive and has landed. Only then may its AI act.
    bool IsReadyOnMaster() const;
    /// Called in each frame. Turns the gun to the closest opponent and fires if it is in range. Returns false if it had nothing to aim at.
    bool Fight();
    virtual float ActualAttackDistance() const { return m_Gunnery.m_AttackDistance; }
    virtual float AimHeight() const { return 1.5f; }    // units above the feet of the target
    void DestroyEmbeddedWeapon();
    /// Turns the gun a step towards its wanted angle, which the master calculates and sends.
    void TurnGun() const;
    /// Shows the explosion and the wreck. Runs on all machines.
    virtual void PlayDeathEffects();

    AI::Gunnery m_Gunnery{*this, 10};    // 10 units: the attack distance, unless `SetAttackDistance` changes it

private:
    void BeginCombat();
    float GetGunAngle(Vec2 target) const;
    float GetBarrelLowering(float targetDistance) const;
    void SyncFlip(bool flipped) { m_Gunnery.SetFacing(flipped); }
    void SyncDead();

    Ref<AirDrop> m_AirDrop;    // null: the vehicle can't land with a parachute
    float m_GunAngle = 0;      // wanted angle of the gun in degrees above the horizon, set by the master; beyond 90, it points backwards
};
}
