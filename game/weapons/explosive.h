#pragma once

#include "engine/room/network_component.h"
#include "engine/sound/sound.h"
#include "game/kinds/perk_type.h"
#include "game/kinds/pooled_object.h"
#include "game/weapons/blast.h"

namespace Korvane::Weapon {
/// Base class of grenades and mines. The master decides when they explode and works out the effect; all machines show the explosion.
class Explosive : public NetworkComponent, public IPooledObject {
public:
    Blast m_Blast;                // `HitMask` is set in `content/templates`; `Arm` sets attacker, damage and radius
    float m_BurningDamage = 0;    // for each second; only for explosives that set their targets on fire
    float m_StunTime = 5;         // seconds at the center of the explosion; only for stun grenades

    /// Sets the values of the explosion. Called by the player, or the game mode, that creates the explosive.
    void Arm(int attackerViewID, float damage, float radius);
    /// Explodes and removes the object. Works only on the master, and only once.
    void Explode();

    /// Shows an effect from the object pool for some seconds and plays its sound, only on this machine.
    static void ShowEffect(std::string_view pool, Vec2 position, float seconds, const Sound& sound);

protected:
    void OnCreate() override;
    void OnEnable() override;

    /// Applies the effect of the explosion, such as its damage, to all targets. Called on the master only.
    virtual void AffectTargets(Vec2 center) = 0;
    /// Shows the explosion and plays its sound. Called on all machines.
    virtual void ExplodeVFX(Vec2 position) = 0;

    /// Whether the player who threw the explosive has the privilege of this perk, in a mode in which perks count.
    bool IsThrowerPrivileged(PerkType perk) const;

    // Helpers for `ExplodeVFX`.
    static void ShakeCamera(Vec2 position);
    /// Shakes the camera and lets the guards hear the explosion.
    void ShakeAndAlertGuards(Vec2 position);

private:
    bool m_Destroyed = false;
};
}
