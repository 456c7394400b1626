#pragma once

#include "engine/room/network_component.h"
#include "game/characters/health.h"
#include "game/online/rate_limiter.h"

namespace Korvane::CharacterCondition {
/// How a fire was set: its `Damage` is that of one tick.
struct BurningOption : Weapon::DamageInfo {
    float BurningTime = 5;      // seconds
    float TimeForDamage = 1;    // seconds between ticks
};

/// Sets its object on fire: damage by the second, and flames for everybody to see.
class Burning : public NetworkComponent {
public:
    Ref<SceneObject> m_FlameSpawnPosition;    // none: the object itself
    float m_FlameScale = 1;

    /// Lights it, or lets it burn its whole time again.
    void Activate(const BurningOption& option);
    void Deactivate();
    bool IsBurning() const { return m_Active; }
    /// Friends' machines tell of their own fires' ticks. Whether one more can be true.
    bool HearTick() { return m_FriendsTicks.TryAcquire(1.0 / MostFriends); }
    /// On the machine on which somebody burnt to death: a kill for whoever lit the fire.
    static void CreditKill(int attackerViewID, int weaponViewID, const Health& victim);

private:
    static constexpr int MostFriends = 3;    // each of whom lit a fire that bites once a second

    void OnCreate() override;
    void OnDisable() override;
    void OnFrame() override;
    void PlayBurningVFX();
    void StopBurningVFX();
    void Tick(Health& health);

    Ref<SceneObject> m_FlameVFX;
    BurningOption m_Option;
    float m_Burnt = 0;       // seconds
    float m_LastTick = 0;    // when it last hurt, on the clock of `m_Burnt`; below 0 if that was before it was lit anew
    bool m_Active = false;
    RateLimiter m_FriendsTicks;
};
}
