#pragma once

#include "game/kinds/damage_giver_interfaces.h"
#include "game/scenery/obstacle_base.h"

/// A barrel that blows up when it is shot, and hurts all around it. One sets off the next.
class ExplosiveObstacle : public ObstacleBase, public Korvane::Weapon::IExplosionDamageGiver {
public:
    uint32_t m_HitMask = 0;    // set by the template

    int AttackerViewID() const override { return m_AttackerViewID; }
    void SetAttackerViewID(int id) override { m_AttackerViewID = id; }
    float Damage() const override { return m_Damage; }
    void SetDamage(float damage) override { m_Damage = damage; }
    /// With what the match's abilities add.
    float ExplosionRadius() const override;
    void SetExplosionRadius(float radius) override { m_ExplosionRadius = radius; }

private:
    void OnCreate() override;
    void OnDead(int attackerViewID) override;
    void ExplodeVFX();
    void OnReinitialize() override { Show(true); }
    void Show(bool visible);

    int m_AttackerViewID = 0;    // whose kills the last explosion made
    float m_Damage = 500;        // near its centre
    float m_ExplosionRadius = 5; // units
};
