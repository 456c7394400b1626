#pragma once

#include "game/battle/pooled_object.h"
#include "game/equipment/equipment.h"
#include "game/equipment/weapon_type.h"
#include "game/weapons/damage_giver_interfaces.h"
#include "engine/room/network_component.h"

namespace Korvane::Weapon {
/// A grenade on its way: the master lets it roll until its fuse has burnt, then it hurts all around it.
class ThrowingExplosiveGrenade : public NetworkComponent, public IPooledObject, public IExplosionDamageGiver {
public:
    // Set by the template.
    float m_AutoDestroy = 1.5f;    // seconds of the fuse
    uint32_t m_HitMask = 0;

    int AttackerViewID() const override { return m_AttackerViewID; }
    void SetAttackerViewID(int id) override { m_AttackerViewID = id; }
    float Damage() const override { return m_Damage; }
    void SetDamage(float damage) override { m_Damage = damage; }
    float ExplosionRadius() const override { return m_ExplosionRadius; }
    void SetExplosionRadius(float radius) override { m_ExplosionRadius = radius; }

    /// How it looks, and what its kills count as.
    void SetGrenadeType(Equipment grenade) { Send("SetGrenadeTypeInternal", To::All, static_cast<int16_t>(grenade)); }
    void Explode();

private:
    void OnCreate() override;
    void OnEnable() override;
    void SetGrenadeTypeInternal(int16_t grenade);
    void ExplodeVFX(Vec3 position);
    Routine CoBurnFuse();

    int m_AttackerViewID = 0;
    float m_Damage = 500, m_ExplosionRadius = 5;
    WeaponType m_WeaponType = WeaponType::HandGrenade;
    bool m_Destroyed = false;
};

using ThrowingGrenade = ThrowingExplosiveGrenade;
}
