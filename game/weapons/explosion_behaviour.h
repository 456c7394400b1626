#pragma once

#include "engine/room/network_component.h"
#include "game/kinds/damage_giver_interfaces.h"
#include "game/weapons/blast.h"

namespace Korvane::Weapon {
/// What a missile or a bomb does when its carrier sets it off, once until it is made ready again. The master's decides.
class BaseExplosionBehaviour : public NetworkComponent, public virtual IExplosionDamageGiver {
public:
    uint32_t m_HitMask = 0;    // set by the template

    void Explode();
    void ResetExplosion() { m_Exploded = false; }
    bool Exploded() const { return m_Exploded; }
    /// Its listeners hear of one explosion only.
    Event<>& OnExploded() { return m_OnExploded; }

    int AttackerViewID() const override { return 0; }
    void SetAttackerViewID(int) override {}
    float Damage() const override { return m_Damage; }
    void SetDamage(float damage) override { m_Damage = damage; }
    float ExplosionRadius() const override { return m_ExplosionRadius; }
    void SetExplosionRadius(float radius) override { m_ExplosionRadius = radius; }

protected:
    BaseExplosionBehaviour(float damage, float effectScale) : m_Damage(damage), m_EffectScale(effectScale) {}
    void OnCreate() override;
    virtual void OnExplode() = 0;

    float m_Damage, m_ExplosionRadius = 10;

private:
    void ExplodeVFX();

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
    int m_ClusterNumbers = 10;

    /// The player at this machine.
    int AttackerViewID() const override;

private:
    void OnExplode() override;
};
}
