#pragma once

#include "engine/room/network_component.h"
#include "game/kinds/pooled_object.h"
#include "game/weapons/explosion_behaviour.h"

namespace Korvane::Weapon {
/// A missile or bomb that flies straight to its destination. The component `BaseExplosionBehaviour` of the same object does the explosion.
class GuidedMissile : public NetworkComponent, public IPooledObject {
public:
    // Set in `content/templates`, or left at these defaults.
    float m_MoveSpeed = 20;                      // units a second
    bool m_DetonateNearByDestination = false;    // false: only a collision detonates it
    float m_DetonationDistance = 3;              // units from the destination, for `m_DetonateNearByDestination`

    Vec2 m_Destination;    // set by the code that launches the missile

    BaseExplosionBehaviour& ExplosionBehaviour() const { return *Get<BaseExplosionBehaviour>(); }
    void ReturnToPool();

private:
    void OnEnable() override;
    void OnPhysicsStep() override;
    void OnFrame() override;
    void OnCollisionEnter(const Contact& contact) override;
};
}
