#pragma once

#include "game/kinds/equipment.h"
#include "game/kinds/items.h"
#include "game/kinds/weapon_type.h"
#include "game/weapons/explosive.h"

namespace Korvane::Weapon {
/// A grenade that was thrown. It explodes when its fuse has burned down.
class ThrowingGrenade : public Explosive {
public:
    float m_AutoDestroy = 1.5f;    // seconds until the grenade explodes; flame grenades set their own time

    /// Sets the kind of the grenade on all machines. It decides the picture and some of the effects.
    void SetGrenadeType(Equipment grenade) { Send("SetGrenadeTypeInternal", To::All, static_cast<int16_t>(grenade)); }
    /// Starts the fuse. If it burns already, its full time begins again.
    void ActivateExplosive();

protected:
    void OnCreate() override;
    void OnEnable() override;
    virtual void OnGrenadeTypeSet() {}

    Equipment m_GrenadeType = Equipment::None;

private:
    void SetGrenadeTypeInternal(int16_t grenade);
    Routine CoBurnFuse();

    RoutineHandle m_CoActivateExplosive;
};

/// A frag, high-explosive or offensive grenade. The reactive armor creates one, too, which explodes immediately.
class ThrowingExplosiveGrenade : public ThrowingGrenade {
    void OnGrenadeTypeSet() override;
    void AffectTargets(Vec2 center) override;
    void ExplodeVFX(Vec2 position) override;

    WeaponType m_WeaponType = WeaponType::HandGrenade;
};

/// A Molotov cocktail or an incendiary grenade, which set their targets and the ground on fire. The pyromaniac's `Inferno` privilege
/// creates one, too, which explodes immediately and doesn't set the ground on fire.
class ThrowingFlameGrenade : public ThrowingGrenade {
    void OnGrenadeTypeSet() override;
    void OnCollisionEnter(const Contact& contact) override;
    void AffectTargets(Vec2 center) override;
    void ExplodeVFX(Vec2 position) override;
    void SetGroundOnFire(Vec2 center) const;
    /// Whether a player has thrown the grenade; enemies have no flame grenades. False if the game mode has created it.
    bool IsThrownByPlayer() const { return m_Blast.AttackerViewID != 0; }
};

/// Shows a flash and plays its sound, only on this machine.
void ShowFlash(Vec2 position);

/// A stun grenade. It stuns soldiers and blinds players who are close by.
class ThrowingStunGrenade : public ThrowingGrenade {
    void AffectTargets(Vec2 center) override;
    void ExplodeVFX(Vec2 position) override;
};

/// A healing grenade. It heals all its targets and repairs their armor, by the amount of its damage and regardless of the distance.
class ThrowingHealingGrenade : public ThrowingGrenade {
    void AffectTargets(Vec2 center) override;
    void ExplodeVFX(Vec2 position) override;
};
}
