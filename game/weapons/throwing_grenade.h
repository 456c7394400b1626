#pragma once

#include "game/kinds/equipment.h"
#include "game/kinds/items.h"
#include "game/kinds/weapon_type.h"
#include "game/weapons/explosive.h"

namespace Korvane::Weapon {
/// A grenade on its way: it rolls until its fuse has burnt.
class ThrowingGrenade : public Explosive {
public:
    float m_AutoDestroy = 1.5f;    // seconds of the fuse; set by the template

    /// How it looks, and what its kind does differently.
    void SetGrenadeType(Equipment grenade) { Send("SetGrenadeTypeInternal", To::All, static_cast<int16_t>(grenade)); }
    /// Lights the fuse, or lights it anew.
    void ActivateExplosive();

protected:
    void OnCreate() override;
    void OnEnable() override;
    virtual void OnGrenadeType() {}

    Equipment m_GrenadeType = Equipment::None;

private:
    void SetGrenadeTypeInternal(int16_t grenade);
    Routine CoBurnFuse();

    RoutineHandle m_CoActivateExplosive;
};

/// Frag, high-explosive and offensive grenades, and the blast of reactive armour, which explodes where it is made.
class ThrowingExplosiveGrenade : public ThrowingGrenade {
    void OnGrenadeType() override;
    void Burst(Vec2 center) override;
    void ExplodeVFX(Vec2 position) override;

    WeaponType m_WeaponType = WeaponType::HandGrenade;
};

/// Sets on fire whom it reaches, and the ground: Molotov cocktails, incendiary grenades, and the explosion around a
/// pyromaniac, which leaves no fire.
class ThrowingFlameGrenade : public ThrowingGrenade {
    void OnGrenadeType() override;
    void OnCollisionEnter(const Contact& contact) override;
    void Burst(Vec2 center) override;
    void ExplodeVFX(Vec2 position) override;
    void LightGround(Vec2 center) const;
};

/// What everybody sees and hears of a flash.
void ShowFlash(Vec2 position);

/// A flash: soldiers are helpless for a while, and players see nothing.
class ThrowingStunGrenade : public ThrowingGrenade {
    void Burst(Vec2 center) override;
    void ExplodeVFX(Vec2 position) override;
};

/// Heals and repairs everybody in reach alike; its damage is what it heals.
class ThrowingHealingGrenade : public ThrowingGrenade {
    void Burst(Vec2 center) override;
    void ExplodeVFX(Vec2 position) override;
};
}
