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

/// Returns the damage that is left of a hit after the character's own protections, but before the armor.
using HealthParameterFunction = std::function<float(const Weapon::DamageInfo&)>;

using HealthHitEvent = Event<Health&, const Weapon::DamageInfo&>;
using HealthDeadEvent = Event<Health&, int /*attackerViewID*/, Weapon::DamageType, float /*damageGiverDistance*/>;
using HealthRecoverEvent = Event<Health&, int /*healerViewID*/, HealthHealType, float /*amount*/>;

/// The hit points of a character, vehicle or obstacle. Damage and healing are applied on the owner's machine; other machines
/// forward the calls to it.
class Health : public NetworkComponent {
public:
    HealthType m_HealthType = HealthType::Organic;
    BloodType m_BloodType = BloodType::Blood;
    Ref<Health> m_ParentHealth;    // if set, it takes all damage instead of this component
    Ref<Armor> m_Armor;
    float m_IgnoreDistance = 0;    // units; shots from this far away or farther do no damage; 0: no limit
    HealthParameterFunction m_HealthParameterFunction;

    float Value() const { return m_Value; }
    float MaxValue() const { return m_MaxValue; }
    void SetMaxValue(float maxValue) { m_MaxValue = maxValue; }
    float OverValue() const { return m_OverValue; }
    float MaxOverValue() const { return m_MaxOverValue; }
    bool IsFull() const { return m_Value >= m_MaxValue; }
    /// Whether at most a quarter of the hit points is left. Some skills only work then.
    bool IsNearDeath() const { return m_Value <= m_MaxValue / 4; }
    bool Dead() const { return m_Dead; }
    bool Alive() const { return !m_Dead; }
    BaseCharacterController* CharacterController() const { return m_CharacterController.Get(); }
    /// The `Burning` component of the same object, or null.
    Ref<CharacterCondition::Burning> Burning() const;

    HealthHitEvent& OnHit() { return m_OnHit; }
    HealthDeadEvent& OnDead() { return m_OnDead; }
    HealthRecoverEvent& OnHeal() { return m_OnHeal; }

    /// Makes the object alive and sets its hit points.
    void Initialize(BaseCharacterController* character, float health, float maxHealth);
    void Initialize(BaseCharacterController* character, float health) { Initialize(character, health, health); }

    /// Applies a hit. `OwnerTeam` and `OwnedByPlayer` needn't be set: they are worked out from `AttackerViewID`.
    void TakeDamage(Weapon::DamageInfo hit);
    /// Kills the object. Nobody gets credit for it, because the type of the damage is `System`.
    void Kill();
    /// Adds hit points up to the maximum. Doesn't revive the dead.
    void Heal(int healerViewID, float amount, HealthHealType healType);
    /// Heals beyond the maximum. The hit points above it, at most `maxOverValue`, fade with time, and damage consumes them first.
    void OverHeal(int healerViewID, float amount, float maxOverValue, HealthHealType healType);
    /// Marks the object as dead without raising `OnDead`.
    void ForceSetDead() { m_Dead = true; }

    /// Follows `m_ParentHealth` up to the component that takes the damage.
    Health& GetRootHealth();
    /// Returns the health that a hit on this collider damages, or null.
    static Ref<Health> GetHealthFromCollider(const Collider& collider);

    void WriteState(StateWriter& state) override;
    void ReadState(StateReader& state) override;

private:
    void OnCreate() override;
    void OnDisable() override;
    void HandleDamageRequest(int attackerViewID, int weaponViewID, float amount, Weapon::DamageType damageType, float damageGiverDistance,
                             Weapon::SpecialDamageType specialDamageType, int passed);
    static void SetAttackerSide(Weapon::DamageInfo& hit);
    float ConsumeOverHeal(float damage);
    void AddOverValue(float hitPoints, float limit);
    Routine CoReduceOverHeal();

    float m_MaxValue = 100;
    float m_Value = 100;         // may fall below 0
    float m_OverValue = 0;       // hit points above the maximum
    float m_MaxOverValue = 0;    // the limit for `m_OverValue`, set by healing
    bool m_Dead = false;
    HealthDeadEvent m_OnDead;
    HealthHitEvent m_OnHit;
    HealthRecoverEvent m_OnHeal;
    Ref<BaseCharacterController> m_CharacterController;
    RoutineHandle m_CoReduceOverHeal;
};
}
