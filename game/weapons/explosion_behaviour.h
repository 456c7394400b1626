#pragma once

#include "engine/room/network_component.h"
#include "game/weapons/blast.h"

namespace Korvane::Weapon {
/// The explosion of a missile or a bomb.
class BaseExplosionBehaviour : public NetworkComponent {
public:
    uint32_t m_HitMask = 0;    // the layers of the targets; set in `content/templates`

    /// Explodes once; further calls do nothing until `ResetExplosion`. Works only on the master. All machines show the explosion.
    void Explode();
    void ResetExplosion() { m_Exploded = false; }
    /// Raised after the explosion. The listeners are removed before they are called, so they only hear of one explosion.
    Event<>& OnExploded() { return m_OnExploded; }

protected:
    BaseExplosionBehaviour(float damage, float effectScale) : m_Damage(damage), m_EffectScale(effectScale) {}
    void OnCreate() override;
    /// Damages the targets, or launches the bomblets that do it.
    virtual void OnExplode() = 0;

    static constexpr float Radius = 10;    // units
    float m_Damage;

private:
    void ExplodeVFX(Vec2 position);

    float m_EffectScale;    // size of the visible explosion; 1 is the normal one
    bool m_Exploded = false;
    Event<> m_OnExploded;
};

/// The explosion of a cruise missile.
class ExplosionBehaviour : public BaseExplosionBehaviour {
public:
    static constexpr float Damage = 1000, EffectScale = 2;

    ExplosionBehaviour() : BaseExplosionBehaviour(Damage, EffectScale) {}

private:
    void OnExplode() override;
};

/// The explosion of a cluster bomb. It does no damage itself, but scatters bomblets that explode on impact.
class ClusterExplosionBehaviour : public BaseExplosionBehaviour {
public:
    static constexpr float BombletDamage = 250, EffectScale = 3;

    ClusterExplosionBehaviour() : BaseExplosionBehaviour(BombletDamage, EffectScale) {}

private:
    void OnExplode() override;
};
}
