#pragma once

#include "game/ai/target.h"
#include "game/kinds/unit_interfaces.h"

class Animator;

/// A gun that holds its place and fights by itself: sentry guns, and the bunkers of the enemy. It may come by parachute.
class StationaryVehicleCharacterController : public Korvane::BaseCharacterController,
                                             public Korvane::AI::IAttackable,
                                             public Korvane::AI::IAirDroppable {
public:
    using Base = Korvane::BaseCharacterController;

    // Set by the template.
    Ref<SceneObject> m_MeshRoot;    // turns to either side
    Ref<SceneObject> m_Gun;         // turns to the target; the weapon is mounted on it
    Korvane::Equipment m_EmbeddedWeapon = Korvane::Equipment::None;
    bool m_CanFlip = true;
    float m_GunRotatingSpeed = 1;    // part of the rest of the turn, a second
    Ref<Animator> m_ParachuteAnimator;
    Ref<SceneObject> m_GroundCheck;
    uint32_t m_WhatIsGround = 0;         // layers
    std::string m_SpawnObjectOnDead;     // the pool of what it leaves behind; may be empty

    float m_AttackDistance = 10;            // units
    float m_PredelayTimeToAttack = 0.5f;    // seconds in range before the first shot
    void SetAttackDistance(float units) override { m_AttackDistance = units; }
    void SetPredelayTimeToAttack(float seconds) override { m_PredelayTimeToAttack = seconds; }
    bool m_TrackTarget = false;

    /// Mounts its weapon, for everybody. Its maker calls this once it is set up.
    Korvane::Weapon::WeaponBase& GenerateEmbeddedWeapon();
    /// It was made high above its place, and falls slowly.
    void SetAirDrop();
    /// At this height it has landed, ground or not.
    void SetAirDropTargetPosition(Vec3 position) { m_LandingHeight = position.y; }
    bool AirDropping() const { return m_AirDropping; }
    Korvane::Events::CharacterEvent& OnGrounded() override { return m_OnGrounded; }

    void DropCurrentWeapon() override {}    // it is part of it

    bool HasState() const override { return true; }
    void WriteState(StateWriter& state) override { state.Write(m_GunAngle); }
    void ReadState(StateReader& state) override { m_GunAngle = state.Read<float>(); }

private:
    void OnCreate() override;
    void OnInitialize() override { BeginWatch(); }
    void OnReinitialize() override;
    void OnFrame() override;
    void OnPhysicsStep() override;
    void OnLateFrame() override;
    void OnWeaponPickUp(Korvane::Weapon::WeaponBase& weapon) override;
    void OnDead(Korvane::Weapon::DamageType damageType, float damageGiverDistance) override;
    void BeginWatch();
    void Attack();
    void TurnGun(float degrees, float speed) const;
    void Land();
    void SyncFlip(bool flipped) { m_SynchronizedFlip = flipped; }
    void SyncAirDrop();
    void SyncGrounded();
    void SyncDead();

    Korvane::AI::Target m_Target;
    float m_TimeForReadyAttack = 0;     // seconds
    float m_GunAngle = 0;               // degrees upwards, as the master has it
    bool m_SynchronizedFlip = false;    // facing left, as the others know it
    bool m_AirDropping = false;
    float m_LandingHeight = 0;
    Korvane::Events::CharacterEvent m_OnGrounded;
};
