#pragma once

#include "engine/room/network_component.h"
#include "game/characters/health.h"
#include "game/kinds/pooled_object.h"

#include <map>

namespace Korvane {
class Armor;
}
class AudioSource;
class Body;
namespace Korvane {
class CharacterUI;
class HitVFX;
namespace Weapon {
class WeaponBase;
}

enum class BoostType : uint8_t { Damage = 0, Penetration = 1, DamageResistance = 2 };

/// A character that can get boosts: bonuses that end after some seconds.
class IBoostable {
public:
    virtual ~IBoostable() = default;
    /// Starts boosts. The lists are parallel: the type, the amount and the duration in seconds of each boost. An
    /// amount is a share (0.2 is 20 %), that of `Penetration` a number of targets.
    virtual void GiveBoost(std::vector<uint8_t> types, std::vector<float> amounts, std::vector<float> times) = 0;
    /// Returns the amount of the active boost of this type, or 0.
    virtual float GetBoost(BoostType type) const = 0;
};

/// Whether a unit is on the ground (`None`), hangs on a parachute or is an aircraft. Higher values are higher in the air. Soldiers who walk
/// don't aim at aircraft.
enum class FlightLevel : uint8_t { None, Parachute, Aircraft };

/// Base class of all characters: soldiers, players, vehicles and sentry guns. Holds the team, the weapon and the boosts, and handles
/// hits, healing and death.
class BaseCharacterController : public NetworkComponent, public IBoostable, public IPooledObject {
public:
    // Set in `content/templates`.
    bool m_Active = true;    // false: the AI neither moves nor fights
    UnitTeam m_UnitTeam = UnitTeam::Enemy;
    Ref<SceneObject> m_ShootPoint;
    Ref<SceneObject> m_WeaponHolder;
    Ref<Collider> m_DeadCollider;    // collider of the corpse; may be missing
    FlightLevel m_FlightLevel = FlightLevel::None;
    // Only for computer-controlled characters.
    bool m_AllowAIAttackPenetration = false;           // whether one bullet can hit several targets; a sniper rifle's always can
    bool m_AdjustWeaponHandlingByDifficulty = true;    // makes the weapon weaker, slower to fire and less precise on low difficulties

    // Components of the same object. Only the armor may be missing.
    Korvane::Health& Health() const;
    Korvane::Armor* Armor() const;
    ::Body& Body() const;
    Korvane::CharacterUI& CharacterUI() const;
    Korvane::HitVFX& HitVFX() const;
    ::AudioSource& AudioSource() const;

    /// Whether this machine owns the character. The master owns all characters that no player controls.
    bool HasControl() const { return IsMine(); }
    /// Does the one-time set-up. Spawners may call this before the first frame; later calls do nothing.
    void ForceInitialize();

    void GiveBoost(std::vector<uint8_t> types, std::vector<float> amounts, std::vector<float> times) override;
    float GetBoost(BoostType type) const override;

    Weapon::WeaponBase* CurrentWeapon() const { return m_CurrentWeapon.Get(); }
    /// The weapon whose reload animation was started last, or null after it was cancelled. Known on every machine.
    Ref<Weapon::WeaponBase> m_ReloadWeapon;
    bool IsReloading() const;
    /// Makes this the current weapon, attaches it to the hand and prepares it for use.
    void PickupWeapon(Weapon::WeaponBase& weapon);
    /// Attaches the weapon's object to the hand, without making it the current weapon.
    void AttachWeapon(Weapon::WeaponBase& weapon);
    /// Must only be called while the character holds a weapon, unlike the next three functions.
    virtual void DropCurrentWeapon();
    virtual void FireCurrentWeapon();
    virtual void FireCurrentGadgetWeapon();
    virtual void ReloadCurrentWeapon();
    Event<Weapon::WeaponBase&>& OnWeaponDropped() { return m_OnWeaponDropped; }

    /// The colliders of the character, without `m_DeadCollider` and those of the weapon in hand.
    const std::vector<Ref<Collider>>& Colliders();
    void EnableColliders();
    void DisableColliders();
    void EnableSpriteRenderers() { ShowSprites(true); }
    void DisableSpriteRenderers() { ShowSprites(false); }
    float GetDistance(Vec2 position) const;
    /// Spawns a pick-up near `position`, only on this machine.
    virtual void SpawnItem(std::string itemName, Vec2 position);
    /// Whether the character is marked by the `MarkedDamage` privilege and takes more damage from players who have it.
    bool BleedingEdgeHit() const { return m_BleedingEdgeHit; }

    void OnPooledObjectReturn() override;

protected:
    /// Returns a component of the same object. Looks it up only once, because it is needed in each frame.
    template <class T>
    Ref<T>& Cached(Ref<T>& component) const
    {
        if (!component)
            component = Get<T>();
        return component;
    }

    void OnCreate() override;
    void OnEnable() override;
    void OnStart() override { ForceInitialize(); }
    bool IsInitialized() const { return m_Initialized; }

    /// Resets the character for a further life: when it is taken from the pool again, or when a player respawns.
    void BeginNewLife();

    // Hooks for derived classes. `OnInitialize` is called at the end of the one-time set-up. `OnReinitialize` and then
    // `OnAfterReinitialize` are called at the beginning of each further life.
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

    void SubscribeToHealth();
    void HandleHit(Korvane::Health& health, const Weapon::DamageInfo& damageInfo);
    void HandleHeal(Korvane::Health& health, int healerViewID, HealthHealType healType, float amount);
    void HandleDead(Korvane::Health& health, int attackerViewID, Weapon::DamageType damageType, float damageGiverDistance);
    void TryMarkForMoreDamage(int attackerViewID);
    void SyncBleedingEdge() { m_BleedingEdgeHit = true; }
    Routine CoRemoveBoostAfter(uint8_t type, float seconds);
    void ShowSprites(bool visible);

    mutable Ref<Korvane::Health> m_Health;
    mutable Ref<Korvane::Armor> m_Armor;
    mutable Ref<::Body> m_Body;
    mutable Ref<Korvane::CharacterUI> m_CharacterUI;
    mutable Ref<Korvane::HitVFX> m_HitVFX;
    mutable Ref<::AudioSource> m_AudioSource;
    std::vector<Ref<Collider>> m_Colliders;
    std::map<uint8_t, Boost> m_Boosts;
    Event<Weapon::WeaponBase&> m_OnWeaponDropped;
    bool m_Initialized = false;
    bool m_BleedingEdgeHit = false;
};

/// Calls `callback` once, when the unit dies, unless `listener` was destroyed before. Works only on the machine that owns the unit.
void WhenDead(BaseCharacterController& unit, const Component& listener, std::function<void()> callback);
}
