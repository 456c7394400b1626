#pragma once

#include "engine/room/network_component.h"
#include "game/characters/health.h"
#include "game/kinds/pooled_object.h"
#include "game/weapons/weapon_base.h"

#include <map>

namespace Korvane {
class Armor;
}
class AudioSource;
class Body;
namespace Korvane {
class CharacterUI;
class HitVFX;

enum class BoostType : uint8_t { Damage = 0, Penetration = 1, DamageResistance = 2 };

/// What can be made stronger for a while.
class IBoostable {
public:
    virtual ~IBoostable() = default;
    /// Three parallel lists: each boost's type, amount and seconds.
    virtual void GiveBoost(std::vector<uint8_t> types, std::vector<float> amounts, std::vector<float> times) = 0;
    /// 0 when there is none.
    virtual float GetBoost(BoostType type) const = 0;
};

/// Where a unit is as seen from the ground: not everybody can aim so high.
enum class Flight : uint8_t { None, Parachute, Aircraft };

/// The root of every character: soldiers, the player's too, vehicles, sentries. It knows its side and who decides about
/// it, holds a weapon, and answers to its health.
class BaseCharacterController : public NetworkComponent, public IBoostable, public IPooledObject {
public:
    // Set by the template.
    bool m_Active = true;    // off: it stands there and doesn't think
    UnitTeam m_UnitTeam = UnitTeam::Enemy;
    Ref<SceneObject> m_ShootPoint;
    Ref<SceneObject> m_WeaponHolder;
    Ref<Collider> m_DeadCollider;    // the corpse's, if any
    bool m_AllowAIAttackPenetration = false;
    bool m_AdjustWeaponHandlingByDifficulty = true;
    Flight m_Flight = Flight::None;

    // On the same object; armour may be missing.
    Korvane::Health& Health() const;
    Korvane::Armor* Armor() const;
    ::Body& Body() const;
    Korvane::CharacterUI& CharacterUI() const;
    Korvane::HitVFX& HitVFX() const;
    ::AudioSource& AudioSource() const;

    /// This machine decides about the character.
    bool HasControl() const { return IsMine(); }
    /// The one-time set-up; the spawner may ask for it before the first frame.
    void ForceInitialize();

    void GiveBoost(std::vector<uint8_t> types, std::vector<float> amounts, std::vector<float> times) override;
    float GetBoost(BoostType type) const override;

    Weapon::WeaponBase* CurrentWeapon() const { return m_CurrentWeapon.Get(); }
    /// The one whose reload motion plays, on every machine.
    Ref<Weapon::WeaponBase> m_ReloadWeapon;
    bool IsReloading() const { return m_CurrentWeapon && m_CurrentWeapon->m_Reloading; }
    void PickupWeapon(Weapon::WeaponBase& weapon);
    void AttachWeapon(Weapon::WeaponBase& weapon);
    /// Only with a weapon in hand.
    virtual void DropCurrentWeapon();
    virtual void FireCurrentWeapon();
    virtual void FireCurrentGadgetWeapon();
    virtual void ReloadCurrentWeapon();
    Weapon::WeaponEvent& OnWeaponDropped() { return m_OnWeaponDropped; }

    /// All but the corpse's and those of the weapon.
    const std::vector<Ref<Collider>>& Colliders();
    void EnableColliders();
    void DisableColliders();
    void EnableSpriteRenderers() { ShowSprites(true); }
    void DisableSpriteRenderers() { ShowSprites(false); }
    float GetDistance(Vec2 position) const;
    /// A pick-up that jumps out near this place, on this machine.
    virtual void SpawnItem(std::string itemName, Vec2 position);
    bool BleedingEdgeHit() const { return m_BleedingEdgeHit; }

    void OnPooledObjectReturn() override;

protected:
    /// A part of the same object that is asked for in each frame.
    template <class T>
    Ref<T>& Cached(Ref<T>& part) const
    {
        if (!part)
            part = Get<T>();
        return part;
    }

    void OnCreate() override;
    void OnEnable() override;
    void OnStart() override { ForceInitialize(); }

    /// For one who was set up already: from the pool, or back from the dead.
    void BeginNewLife();

    // The steps of a life, for derived classes to override. `OnInitialize` ends the one-time set-up; `OnReinitialize` and then
    // `OnAfterReinitialize` end that of each further life.
    virtual void OnInitialize() {}
    virtual void OnReinitialize() {}
    virtual void OnAfterReinitialize() {}
    virtual void OnWeaponPickUp(Weapon::WeaponBase& weapon) {}
    virtual void OnWeaponDrop(Weapon::WeaponBase& weapon) {}
    virtual void OnBeforeDead() {}
    virtual void OnHit(Weapon::DamageType damageType, float damage, float damageGiverDistance) {}
    virtual void OnHeal(int healerViewID, HealthHealType healType, float amount) {}
    virtual void OnDead(Weapon::DamageType damageType, float damageGiverDistance) {}
    virtual float CalculateHealthDamage(const Weapon::DamageInfo& hit) { return hit.Damage; }
    virtual float CalculateArmorDamage(const Weapon::DamageInfo& hit) { return hit.Damage; }

    Ref<Weapon::WeaponBase> m_CurrentWeapon;

private:
    struct Boost {
        float Amount;
        RoutineHandle Expiry;
    };

    void ListenToHealth();
    void HandleHit(Korvane::Health& health, const Weapon::DamageInfo& damageInfo);
    void HandleHeal(Korvane::Health& health, int healerViewID, HealthHealType healType, float amount);
    void HandleDead(Korvane::Health& health, int attackerViewID, Weapon::DamageType damageType, float damageGiverDistance);
    void MarkBleedingEdge(int attackerViewID);
    void SyncBleedingEdge() { m_BleedingEdgeHit = true; }
    Routine CoTakeBoost(uint8_t type, float seconds);
    void ShowSprites(bool visible);

    mutable Ref<Korvane::Health> m_Health;
    mutable Ref<Korvane::Armor> m_Armor;
    mutable Ref<::Body> m_Body;
    mutable Ref<Korvane::CharacterUI> m_CharacterUI;
    mutable Ref<Korvane::HitVFX> m_HitVFX;
    mutable Ref<::AudioSource> m_AudioSource;
    std::vector<Ref<Collider>> m_Colliders;
    std::map<uint8_t, Boost> m_Boosts;
    Weapon::WeaponEvent m_OnWeaponDropped;
    bool m_Initialized = false;
    bool m_BleedingEdgeHit = false;
};

/// Calls once when this life ends, as long as the listener lives.
void WhenDead(BaseCharacterController& unit, const Component& listener, std::function<void()> call);
}
