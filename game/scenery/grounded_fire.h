#pragma once

#include "engine/scene/component.h"
#include "game/kinds/damage_giver_interfaces.h"

/// A patch of ground that burns for a while. The master's breathes out flames, which hurt everybody who stands in them.
class GroundedFire : public Component, public Korvane::Weapon::IFlammableDamageGiver {
public:
    // Set by who lights it.
    float m_Radius = 5;    // units that a flame reaches
    uint32_t m_HitMask = 0;
    bool m_OwnedByPlayer = false;
    Korvane::UnitTeam m_OwnerTeam = Korvane::UnitTeam::Ally;

    int AttackerViewID() const override { return m_AttackerViewID; }
    void SetAttackerViewID(int id) override { m_AttackerViewID = id; }
    float Damage() const override { return m_Damage; }
    void SetDamage(float damage) override { m_Damage = damage; }
    float BurningDamage() const override { return m_BurningDamage; }
    void SetBurningDamage(float damage) override { m_BurningDamage = damage; }

private:
    void OnEnable() override;
    Routine CoBurn();
    void GenerateFlameProjectile() const;

    int m_AttackerViewID = 0;
    float m_Damage = 60, m_BurningDamage = 0;
};
