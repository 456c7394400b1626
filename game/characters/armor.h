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

/// How much a hit wears it.
using ArmorParameterFunction = std::function<float(const Weapon::DamageInfo&)>;
using ArmorHitEvent = Event<Armor&, Weapon::DamageType, float>;
using ArmorRepairEvent = Event<Armor&, ArmorRepairType, float>;

/// A second pool beside the health that takes its share of each hit while it has points.
class Armor : public NetworkComponent {
public:
    float m_AbsorptionRate = 0.5f;    // share of a hit
    ArmorParameterFunction m_ArmorParameterFunction;

    float Value() const { return m_Value; }
    float MaxValue() const { return m_MaxValue; }
    void SetMaxValue(float maxValue) { m_MaxValue = maxValue; }
    bool Full() const { return m_Value >= m_MaxValue; }
    ArmorHitEvent& OnHit() { return m_OnHit; }
    ArmorRepairEvent& OnRepair() { return m_OnRepair; }

    void Initialize(float armor, float maxValue);
    void Initialize(float armor) { Initialize(armor, armor); }
    void SetValue(float amount) { m_Value = amount; }

    /// What goes through of a hit that does so much damage.
    float Through(float damage) const;
    /// Called by the health, where that is decided. Returns what of the hit goes through.
    float Absorb(Weapon::DamageInfo hit);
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
