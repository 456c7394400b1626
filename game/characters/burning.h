#pragma once

#include "engine/room/network_component.h"
#include "game/characters/health.h"
#include "game/online/rate_limiter.h"

namespace Korvane::CharacterCondition {
/// How an object burns. `Damage` is dealt at each tick.
struct BurningOption : Weapon::DamageInfo {
    float BurningTime = 5;      // seconds until the fire goes out
    float TimeForDamage = 1;    // seconds between two ticks of damage
};

/// Lets its object burn: deals damage at regular ticks and shows flames on all machines.
class Burning : public NetworkComponent {
public:
    Ref<SceneObject> m_FlameSpawnPosition;    // null: the flames are at the object's own position
    float m_FlameScale = 1;

    /// Sets the object on fire. If it burns already, the full burning time starts again.
    void Activate(const BurningOption& option);
    void Deactivate();
    bool IsBurning() const { return m_Active; }
    /// Counts a request of another player's machine for the damage of one tick. Returns false if it comes too soon and must be refused.
    bool TryAcceptRemoteTick() { return m_RemoteTickLimiter.TryAcquire(1.0 / MaxRemotePlayers); }
    /// Credits the player who lit the fire with the kill of `victim`. Called on the machine where the victim burned to death.
    static void CreditKill(int attackerViewID, int weaponViewID, const Health& victim);

private:
    static constexpr int MaxRemotePlayers = 3;    // each of them may burn the object: one tick of damage a second

    void OnCreate() override;
    void OnDisable() override;
    void OnFrame() override;
    void PlayBurningVFX();
    void StopBurningVFX();
    void Tick(Health& health);

    Ref<SceneObject> m_FlameVFX;
    BurningOption m_Option;
    float m_BurnedSeconds = 0;    // since the fire was last lit
    float m_LastTickAt = 0;       // value of `m_BurnedSeconds` at the last tick; negative if the fire was lit again since then
    bool m_Active = false;
    RateLimiter m_RemoteTickLimiter;
};
}
