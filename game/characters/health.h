#pragma once

#include "engine/room/network_component.h"
#include "game/kinds/damage_info.h"
#include "game/kinds/health_type.h"

#include <functional>

namespace Korvane {
class Armor;
class Health;
class BaseCharacterController;
namespace CharacterCondition {
class Burning;
}

/// What a hit does to a character after all that protects him.
using HealthParameterFunction = std::function<float(const Weapon::DamageInfo&)>;

using HealthHitEvent = Event<Health&, const Weapon::DamageInfo&>;
using HealthDeadEvent = Event<Health&, int /*attackerViewID*/, Weapon::DamageType, float /*damageGiverDistance*/>;
using HealthRecoverEvent = Event<Health&, int /*healerViewID*/, HealthHealType, float /*amount*/>;

/// The hit points of anything that can be hurt. One machine decides about them and the others follow; a request made
/// elsewhere travels there.
class Health : public NetworkComponent {
public:
    HealthType m_HealthType = HealthType::Organic;
    BloodType m_BloodType = BloodType::Blood;
    Ref<Health> m_ParentHealth;    // takes all damage in its place
    Ref<Armor> m_Armor;
    float m_IgnoreDistance = 0;    // shots from farther away pass by; 0: none do
    HealthParameterFunction m_HealthParameterFunction;

    float Value() const { return m_Value; }
    float MaxValue() const { return m_MaxValue; }
    void SetMaxValue(float maxValue) { m_MaxValue = maxValue; }
    float OverValue() const { return m_OverValue; }
    float MaxOverValue() const { return m_MaxOverValue; }
    bool FullHealth() const { return m_Value >= m_MaxValue; }
    bool Dead() const { return m_Dead; }
    bool Alive() const { return !m_Dead; }
    BaseCharacterController* CharacterController() const { return m_CharacterController.Get(); }
    /// The burning condition of the object, or none.
    Ref<CharacterCondition::Burning> Burning() const;

    HealthHitEvent& OnHit() { return m_OnHit; }
    HealthDeadEvent& OnDead() { return m_OnDead; }
    HealthRecoverEvent& OnHeal() { return m_OnHeal; }

    /// Alive again, with these points.
    void Initialize(BaseCharacterController* character, float health, float maxHealth);
    void Initialize(BaseCharacterController* character, float health) { Initialize(character, health, health); }

    /// The attacker's side is found out here.
    void TakeDamage(Weapon::DamageInfo hit);
    /// The match itself takes the life, whatever is left of it.
    void Kill();
    /// Up to the maximum. The dead stay dead.
    void Heal(int healerViewID, float amount, HealthHealType healType);
    /// What goes above the maximum is kept for a while and is lost first.
    void OverHeal(int healerViewID, float amount, float maxOverValue, HealthHealType healType);
    void ForceSetDead() { m_Dead = true; }

    Health& GetRootHealth();
    /// Whom a hit on this collider hurts, or none.
    static Ref<Health> GetHealthFromCollider(const Collider& collider);

    void WriteState(StateWriter& state) override;
    void ReadState(StateReader& state) override;

private:
    void OnCreate() override;
    void OnDisable() override;
    void HearDamage(int attackerViewID, int weaponViewID, float amount, Weapon::DamageType damageType, float damageGiverDistance,
                    Weapon::SpecialDamageType specialDamageType, int passed);
    float ReachHitPoints(float damage);
    Routine CoReduceOverHeal();

    float m_MaxValue = 100;
    float m_Value = 100;    // may fall below 0
    float m_OverValue = 0;
    float m_MaxOverValue = 0;
    bool m_Dead = false;
    HealthDeadEvent m_OnDead;
    HealthHitEvent m_OnHit;
    HealthRecoverEvent m_OnHeal;
    Ref<BaseCharacterController> m_CharacterController;
    RoutineHandle m_CoReduceOverHeal;
};
}
