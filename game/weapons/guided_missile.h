#pragma once

#include "engine/room/network_component.h"
#include "game/kinds/pooled_object.h"
#include "game/weapons/explosion_behaviour.h"

namespace Korvane::Weapon {
/// Flies straight to a place. What it does there is its explosion behaviour's matter.
class GuidedMissile : public NetworkComponent, public IPooledObject {
public:
    // Set by the template.
    float m_MoveSpeed = 20;    // units a second
    bool m_DetonateNearByDestination = false;
    float m_DetonationDistance = 3;    // units

    /// Set by who launches it.
    Vec2 m_Destination;

    BaseExplosionBehaviour& ExplosionBehaviour() const { return *Get<BaseExplosionBehaviour>(); }
    void ReturnToPool();

private:
    void OnEnable() override;
    void OnPhysicsStep() override;
    void OnFrame() override;
    void OnCollisionEnter(const Contact& contact) override;
};
}
