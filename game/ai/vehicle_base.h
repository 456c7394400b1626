#pragma once

#include "game/ai/gunnery.h"
#include "game/kinds/unit_interfaces.h"

namespace Korvane {
class AirDrop;

/// What all vehicles have in common, whether they drive, fly or hold their place: a weapon that is part of them, on a gun
/// that turns to the closest opponent and fires by itself, and an end in flames. How one moves is the matter of its class.
class VehicleBase : public BaseCharacterController, public AI::IAttackable {
public:
    // Set by the template.
    Ref<SceneObject> m_MeshRoot;    // turns to either side
    Ref<SceneObject> m_Gun;         // turns to the target; the weapon is mounted on it
    Equipment m_EmbeddedWeapon{};
    bool m_CanFlip = true;
    float m_GunRotatingSpeed = 1;         // part of the rest of the turn, a second
    std::string m_DestroyedPrefabName;    // the pool of its wreck; may be empty
    float m_WreckSeconds = 20;            // 0: the wreck stays

    void SetAttackDistance(float units) override { m_Gunnery.m_AttackDistance = units; }
    void SetPredelayTimeToAttack(float seconds) override { m_Gunnery.m_PredelayTimeToAttack = seconds; }
    bool m_TrackTarget = false;

    /// Mounts its weapon, for everybody. Its maker calls this once it is set up.
    Weapon::WeaponBase& GenerateEmbeddedWeapon();
    void DropCurrentWeapon() override {}    // it is part of it

    // A class that streams more writes and reads its own values first.
    void WriteState(StateWriter& state) override { state.Write(m_GunAngle); }
    void ReadState(StateReader& state) override { m_GunAngle = state.Read<float>(); }

protected:
    void OnCreate() override;
    void OnInitialize() override { BeginWatch(); }
    void OnReinitialize() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnWeaponPickUp(Weapon::WeaponBase& weapon) override;
    void OnDead(Weapon::DamageType damageType, float damageGiverDistance) override;

    /// This machine decides about it, it is alive, and it hangs on no parachute.
    bool IsActing() const;
    /// In each frame in which it acts: fires at the closest opponent and turns the gun to him. Returns whether there is
    /// anybody to turn to.
    bool Fight();
    virtual float ActualAttackDistance() const { return m_Gunnery.m_AttackDistance; }
    virtual float AimHeight() const { return 1.5f; }    // units above the feet of its target
    /// What everybody sees of its death, beside the shaking ground.
    virtual void ShowEnd();

    AI::Gunnery m_Gunnery{*this, 10};

private:
    void BeginWatch();
    void TurnGun(float degrees, float speed) const;
    void SyncFlip(bool flipped) { m_Gunnery.FollowFacing(flipped); }
    void SyncDead();

    Ref<AirDrop> m_AirDrop;    // none: it can't come by parachute
    float m_GunAngle = 0;      // degrees upwards, as the master has it
};
}
