#pragma once

#include "game/kinds/pooled_object.h"
#include "game/weapons/blast.h"
#include "game/weapons/weapon_base.h"

namespace Korvane {
class KillReport;
}

namespace Korvane::Weapon {
/// What the launcher gives a projectile on its way.
struct ProjectileData {
    int AttackerViewID = 0;
    Ref<WeaponBase> SourceWeapon;
    UnitTeam OwnerTeam = UnitTeam::Ally;
    bool OwnedByPlayer = false;
    float Damage = 100;    // or what it heals
    Weapon::DamageType DamageType = Weapon::DamageType::Bullet;
    Weapon::SpecialDamageType SpecialDamageType = Weapon::SpecialDamageType::Generic;
    int StoppingPower = 0;       // percent
    float Range = 10;            // units of flat flight
    int PenetrationCount = 3;    // most that it hurts
    float PenetrationDamageFallOff = 0.35f;
    float PenetrationDamageBonus = 0;
    uint32_t HitMask = 0;
    float ExplosionRadius = 5;    // units
    float BurningDamage = 0;
    float FlameRadius = 0.25f;    // units that a breath of flame fills
};

/// Something launched. The master lets it hit and hurt. On the other machines a picture flies the same way by itself, as late
/// as the news of its end will be.
class Projectile : public NetworkComponent, public IPooledObject {
public:
    // Set by the template.
    bool m_HasGravity = true;
    float m_SelfDestructionTime = 0;    // seconds; 0: never by itself
    std::string m_ExplosionTemplateName = "Explosion", m_ExplosionSounds = "ExplosionSounds";

    /// Forgets all that its last flight had.
    void Launch(const ProjectileData& data, Vec2 velocity);
    void DestroyProjectile();
    bool Destroyed() const { return m_Destroyed; }

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnFrame() override;
    void OnPhysicsStep() override;
    void OnCollisionEnter(const Contact& contact) override;

    virtual void Burst() = 0;
    virtual void Fly() {}
    int SourceWeaponViewID() const { return m_Data.SourceWeapon ? m_Data.SourceWeapon->ViewId() : 0; }
    /// For all to see and hear.
    void Explode(Vec2 center);
    /// Hurts one of those whom it reaches and does to him all that goes with it. Somebody may have been faster: a barrel that
    /// the same shot has set off. Returns whether he was hurt.
    bool Strike(Health& target, float damage, Weapon::DamageType type, float distance, KillReport& report);

    ProjectileData m_Data;
    float m_MovedDistance = 0;

private:
    void TellShooterOfHit(const Health& target, float damage);
    void SyncLaunch(Vec2 velocity, float range);
    void ExplodeVFX(Vec2 position, float radius);
    void FlyPicture();
    float GravityScale() const;
    void FaceAhead(Vec2 velocity);

    Vec2 m_PictureVelocity;    // units a second
    Vec2 m_LastPosition;
    int m_SelfDestructionCall = 0;    // a pending delayed call
    bool m_Destroyed = false;
    float m_StrongestTold = -1;    // damage that the shooter's machine has heard of; 0: of a hit that doesn't count
};

class ExplosiveProjectile : public Projectile {
    void Burst() override;
};

class HealingProjectile : public Projectile {
    void Burst() override;
};

/// What bombs scatter and aircraft fire: an explosive for the players' side that leaves `from` with this speed.
void LaunchWithoutWeapon(std::string_view templateName, const SceneObject& from, const Blast& blast, Vec2 velocity);

/// A breath of flame: it burns what it flies through.
class FlameProjectile : public Projectile {
public:
    static constexpr float WeaponFlameRadius = 0.5f;    // units, from a flame thrower

private:
    void OnTriggerEnter(Collider& other) override;
    void Burst() override { m_Touched.clear(); }
    void Fly() override;

    std::vector<Ref<Health>> m_Touched;
};
}
