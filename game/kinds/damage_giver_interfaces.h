#pragma once

#include "game/kinds/damage_info.h"

// Through these a thrower, a weapon or a mode sets up what deals damage, without knowing its kind.

namespace Korvane::Weapon {
class IGenericDamageGiver {
public:
    virtual ~IGenericDamageGiver() = default;
    virtual int AttackerViewID() const = 0;
    virtual void SetAttackerViewID(int id) = 0;
    virtual int SourceWeaponViewID() const { return 0; }
    virtual void SetSourceWeaponViewID(int id) {}
    virtual float Damage() const { return 0; }
    virtual void SetDamage(float damage) {}
    virtual Weapon::SpecialDamageType SpecialDamageType() const { return SpecialDamageType::Generic; }
};

class IExplosionDamageGiver : public virtual IGenericDamageGiver {
public:
    virtual float ExplosionRadius() const = 0;
    virtual void SetExplosionRadius(float radius) = 0;
};

class IFlammableDamageGiver : public virtual IGenericDamageGiver {
public:
    virtual float BurningDamage() const = 0;
    virtual void SetBurningDamage(float damage) = 0;
};

class IStunGiver : public virtual IExplosionDamageGiver {
public:
    virtual float StunTime() const = 0;
    virtual void SetStunTime(float seconds) = 0;
};
}
