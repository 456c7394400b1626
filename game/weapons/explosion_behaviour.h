#pragma once

#include "engine/room/network_component.h"
#include "game/weapons/blast.h"

namespace Korvane::Weapon {
/// What a missile or a bomb does when its carrier sets it off, once until it is made ready again. The master's decides.
class BaseExplosionBehaviour : public NetworkComponent {
public:
    uint32_t m_HitMask = 0;    // set by the template

    void Explode();
    void ResetExplosion() { m_Exploded = false; }
    /// Its listeners hear of one explosion only.
    Event<>& OnExploded() { return m_OnExploded; }

protected:
    BaseExplosionBehaviour(float damage, float effectScale) : m_Damage(damage), m_EffectScale(effectScale) {}
    void OnCreate() override;
    virtual void OnExplode() = 0;

    static constexpr float Radius = 10;    // units
    float m_Damage;

private:
    void ExplodeVFX(Vec2 position);

    float m_EffectScale;
    bool m_Exploded = false;
    Event<> m_OnExploded;
};

/// The warhead of a cruise missile.
class ExplosionBehaviour : public BaseExplosionBehaviour {
public:
    ExplosionBehaviour() : BaseExplosionBehaviour(1000, 2) {}

private:
    void OnExplode() override;
};

/// A cluster bomb: it does no harm itself, but scatters bomblets that do.
class ClusterExplosionBehaviour : public BaseExplosionBehaviour {
public:
    ClusterExplosionBehaviour() : BaseExplosionBehaviour(250, 3) {}

private:
    void OnExplode() override;
};
}
