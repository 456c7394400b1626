#pragma once

#include "game/kinds/pooled_object.h"
#include "game/weapons/blast.h"
#include "game/weapons/weapon_base.h"

namespace Korvane {
class BaseCharacterController;
class KillReport;
}

namespace Korvane::Weapon {
/// The values that a projectile gets when it is launched.
struct ProjectileData {
    int AttackerViewID = 0;
    Ref<WeaponBase> SourceWeapon;    // null if it wasn't fired by a weapon
    UnitTeam OwnerTeam = UnitTeam::Ally;
    bool OwnedByPlayer = false;    // whether the player of the master's machine has fired it
    float Damage = 100;            // or the hit points that it heals
    Weapon::DamageType DamageType = Weapon::DamageType::Bullet;
    Weapon::SpecialDamageType SpecialDamageType = Weapon::SpecialDamageType::Generic;
    int StoppingPower = 0;                     // chance in percent that a hit makes the target stumble
    float Range = 10;                          // units; a flame ends there, other projectiles begin to fall fast
    int PenetrationCount = 3;                  // maximum number of targets
    float PenetrationDamageFallOff = 0.35f;    // the damage falls by this share with each target
    float PenetrationDamageBonus = 0;          // share of the remaining damage that is added to it
    uint32_t HitMask = 0;                      // the layers that the explosion damages
    float ExplosionRadius = 5;                 // units
    float BurningDamage = 0;                   // for each second
    float FlameRadius = 0.25f;                 // units; size of a `FlameProjectile`
};

/// Base class of everything that weapons launch. The master simulates the flight and applies the damage. The other machines only get
/// messages of the launch and of the end, and move their copies of the projectile by themselves in between.
class Projectile : public NetworkComponent, public IPooledObject {
public:
    // Set in `content/templates`, or left at these defaults.
    bool m_HasGravity = true;
    float m_SelfDestructionTime = 0;    // the flight ends this many seconds after the launch; 0: no limit
    std::string m_ExplosionTemplateName = "Explosion", m_ExplosionSounds = "ExplosionSounds";

    void Launch(const ProjectileData& data, Vec2 velocity);
    /// Ends the flight, usually with an explosion, and removes the projectile. Only for the master.
    void DestroyProjectile();
    bool Destroyed() const { return m_Destroyed; }

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnFrame() override;
    void OnPhysicsStep() override;
    void OnCollisionEnter(const Contact& contact) override;

    // The master calls these functions.

    virtual void OnFlightEnd() = 0;
    virtual void OnFlightFrame() {}

    int SourceWeaponViewID() const { return m_Data.SourceWeapon ? m_Data.SourceWeapon->ViewId() : 0; }
    /// Shows the explosion on all machines. Does no damage.
    void ShowExplosion(Vec2 center);
    /// Damages the target. If it survives, it may catch fire and stumble. Returns false if the target was dead before, for example because
    /// the same shot has set off a barrel that killed it.
    bool TryHit(Health& target, float damage, Weapon::DamageType type, float distance, KillReport& report);

    ProjectileData m_Data;
    float m_MovedDistance = 0;    // units since the launch

private:
    void ReportHitToShooter(const Health& target, float damage);
    void SyncLaunch(Vec2 velocity, float range);
    void ExplodeVFX(Vec2 position, float radius);
    void MoveWithoutPhysics();
    float GravityScale() const;
    void RotateTowards(Vec2 velocity);

    Vec2 m_VelocityWithoutPhysics;    // on other machines than the master; units a second
    Vec2 m_LastPosition;
    int m_SelfDestructionCall = 0;    // the delayed call that ends the flight, for `CancelCall`
    bool m_Destroyed = false;
    static constexpr float NothingReported = -1;
    float m_MaxReportedDamage = NothingReported;    // the highest damage of this flight that was reported to the shooter's machine
};

/// A projectile that explodes at the end of its flight, such as a rocket.
class ExplosiveProjectile : public Projectile {
    void OnFlightEnd() override;
    float DamageTo(const Health& target, float distance, int passedTargets) const;
};

/// A projectile that explodes at the end of its flight and heals the soldiers of the shooter's side around it.
class HealingProjectile : public Projectile {
    void OnFlightEnd() override;
    void EnableCollisionWith(BaseCharacterController& shooter);
};

/// Launches an explosive projectile that belongs to no weapon, such as a bomblet. It belongs to the players' side. `from`: the object at
/// whose position it starts. `blast`: its explosion.
void LaunchWithoutWeapon(std::string_view templateName, const SceneObject& from, const Blast& blast, Vec2 velocity);

/// A flame. It damages the targets that it flies through.
class FlameProjectile : public Projectile {
public:
    static constexpr float WeaponFlameRadius = 0.5f;    // units; for flames of a flame thrower

private:
    void OnTriggerEnter(Collider& other) override;
    void OnFlightEnd() override { m_HitTargets.clear(); }
    void OnFlightFrame() override;
    float DamageToNextTarget() const;

    std::vector<Ref<Health>> m_HitTargets;
};
}
