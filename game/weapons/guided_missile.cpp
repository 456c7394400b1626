#include "game/weapons/guided_missile.h"

#include "engine/physics/body.h"
#include "engine/room/network_objects.h"

namespace Korvane::Weapon {
void GuidedMissile::OnEnable()
{
    Get<Body>()->SetSimulated(IsMaster());
    auto& explosion = ExplosionBehaviour();
    explosion.ResetExplosion();
    explosion.OnExploded().RemoveAll();    // a listener is left if the missile returned to its pool without an explosion
    explosion.OnExploded().Add(this, &GuidedMissile::ReturnToPool);
}

void GuidedMissile::OnPhysicsStep()
{
    if (IsMaster())
        Get<Body>()->SetVelocity((m_Destination - Object().Position()).Normalized() * m_MoveSpeed);
}

/// On the master: turns the missile in the direction of its flight. Some missiles also explode when they come near their destination.
void GuidedMissile::OnFrame()
{
    if (!IsMaster())
        return;
    const Vec2 velocity = Get<Body>()->Velocity();
    Object().SetRotation(Turn::Towards(velocity));
    if (m_DetonateNearByDestination && Distance(Object().Position(), m_Destination) <= m_DetonationDistance)
        ExplosionBehaviour().Explode();
}

void GuidedMissile::OnCollisionEnter(const Contact&) { ExplosionBehaviour().Explode(); }

void GuidedMissile::ReturnToPool() { NetworkObjects::Destroy(Object()); }
}
