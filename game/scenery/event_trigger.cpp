#include "game/scenery/event_trigger.h"

#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/layers.h"

namespace Korvane {
bool ColliderTrigger::Concerns(const SceneObject& comer) const
{
    return (m_TriggeredByPlayer && comer.Layer() == Layers::Index("Player")) ||
           (m_TriggeredByEnemy && comer.Layer() == Layers::Index("Enemy")) || (!m_TriggeredByPlayer && !m_TriggeredByEnemy);
}

void ColliderTrigger::OnTriggerEnter(Collider& other)
{
    const auto body = other.AttachedBody();
    if (m_Destroyed || !body || !Concerns(body->Object()))
        return;
    m_Destroyed = m_DestroyOnTriggered;
    OnTriggered().Raise();
    if (m_Destroyed)
        Object().Destroy();
}
}
