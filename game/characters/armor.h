#pragma once

#include "engine/room/network_component.h"
#include "game/kinds/damage_info.h"

#include <functional>

namespace Korvane {
class Armor;

enum class ArmorRepairType : uint8_t {
    ItemPickup = 0,
    HealingWeapon,
    Medkit,
    DeployableMedkit,
    MedicBag,
    Regeneration = 10,
    SkillArmorSteal = 100,
    SkillArmorCollector,
    SkillNanoRepair,
    SkillAutoRepair,
    SkillQuickFix,
    PrivilegePartnersInWar = 200,
    PrivilegeAdvancedResupplyPackage,
    PrivilegeHardToKill,
    Unknown = 255
};

/// Returns how many armor points a hit costs. `DamageInfo::Damage` is only the part of the damage that the armor absorbs.
using ArmorParameterFunction = std::function<float(const Weapon::DamageInfo&)>;
using ArmorHitEvent = Event<Armor&, Weapon::DamageType, float /*lostPoints*/>;
using ArmorRepairEvent = Event<Armor&, ArmorRepairType, float /*repairedPoints*/>;

/// Armor points, beside the health. As long as any are left, the armor absorbs a share of each hit.
class Armor : public NetworkComponent {
public:
    float m_AbsorptionRate = 0.5f;    // the share of the damage that the armor absorbs, 0 to 1
    ArmorParameterFunction m_ArmorParameterFunction;

    float Value() const { return m_Value; }
    float MaxValue() const { return m_MaxValue; }
    void SetMaxValue(float maxValue) { m_MaxValue = maxValue; }
    bool IsFull() const { return m_Value >= m_MaxValue; }
    ArmorHitEvent& OnHit() { return m_OnHit; }
    ArmorRepairEvent& OnRepair() { return m_OnRepair; }

    void Initialize(float armor, float maxValue);
    void Initialize(float armor) { Initialize(armor, armor); }
    void SetValue(float amount) { m_Value = amount; }

    /// Returns how much of `damage` the armor would let through to the health. Changes nothing.
    float DamageThrough(float damage) const;
    /// Reduces the armor points and returns the damage that is left for the health. Called by `Health` on the owner's machine.
    float Absorb(Weapon::DamageInfo hit);
    /// Adds armor points up to the maximum. If another player owns the object, the call is forwarded to that player.
    void Repair(int healerViewID, float amount, ArmorRepairType repairType);

    void WriteState(StateWriter& state) override;
    void ReadState(StateReader& state) override;

private:
    void OnCreate() override;

    float m_MaxValue = 100;
    float m_Value = 100;
    ArmorHitEvent m_OnHit;
    ArmorRepairEvent m_OnRepair;
};
}
