#pragma once

#include "engine/room/network_component.h"
#include "game/characters/health.h"
#include "game/kinds/pooled_object.h"

namespace Korvane {
/// Something with hit points that stands between the fighters. The master decides how much it stands and when it falls;
/// what that looks like is the matter of those that follow.
class ObstacleBase : public NetworkComponent, public IPooledObject {
public:
    bool m_DestroyOnDead = false;    // set by the template: it goes at once and leaves nothing

    Korvane::Health& Health() const;
    /// The one-time set-up on the master. Needs the match.
    void ForceInitialize();
    /// Other points than its template's. What the master's player has learned and bought comes on top.
    void OverrideHealth(float points);
    /// Moves it to a side, for everybody: "Obstacle" stops the enemies' shots, "AllyObstacle" the players'.
    void SetLayer(int layer);

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnStart() override;

    /// On the master, once it has fallen.
    virtual void OnDead(int attackerViewID) {}
    /// How everybody sees it fallen, unless it is destroyed at once.
    virtual void SyncDead() {}
    /// It stands again, as new.
    virtual void OnReinitialize() {}

private:
    Routine CoInitialize();
    void HandleDead(Korvane::Health& health, int attackerViewID, Weapon::DamageType damageType, float distance);
    void SetLayerInternal(int layer);

    mutable Ref<Korvane::Health> m_Health;
    float m_OriginalHealth = 0;    // with all that makes it stronger
    bool m_Initialized = false;
};
}
