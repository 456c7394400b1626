#pragma once

#include "engine/room/network_component.h"
#include "game/characters/health.h"
#include "game/kinds/pooled_object.h"

namespace Korvane {
/// Base of destructible obstacles, such as cover and barrels. The master's machine controls the hit points and destroys the
/// obstacle; derived classes show the result on all machines.
class ObstacleBase : public NetworkComponent, public IPooledObject {
public:
    bool m_DestroyOnDead = false;    // true: the object is removed when the obstacle is destroyed, and `SyncDead` isn't called

    Korvane::Health& Health() const;
    /// Sets the hit points and starts to listen for the destruction. Works once, and only on the master. Call it after the match has
    /// begun, because skills and abilities add hit points.
    void ForceInitialize();
    /// Sets the hit points to `points`, plus the bonuses that the skills and abilities of the players add.
    void SetHealthBeforeBonuses(float points);
    /// Changes the layer on all machines; only for the master. Obstacles on the layer "Obstacle" stop only enemy shots, those on
    /// "AllyObstacle" only the players' shots.
    void SetLayer(int layer);

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnStart() override;

    /// Called on the master when the obstacle is destroyed. Not to be confused with the event `Health().OnDead()`.
    virtual void OnDead(int attackerViewID) {}
    /// Called on all machines to show the destroyed obstacle, unless `m_DestroyOnDead` is set.
    virtual void SyncDead() {}
    /// Called on each activation to show the obstacle intact.
    virtual void OnReinitialize() {}

private:
    Routine CoInitialize();
    void HandleDead(Korvane::Health& health, int attackerViewID, Weapon::DamageType damageType, float distance);
    void SetLayerInternal(int layer);

    mutable Ref<Korvane::Health> m_Health;
    float m_OriginalHealth = 0;    // with the bonuses of skills and abilities
    bool m_Initialized = false;
};
}
