#include "game/scenery/event_trigger.h"

#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/layers.h"

namespace Korvane {
bool ColliderTrigger::IsTriggeredBy(const SceneObject& visitor) const
{
    if (!m_TriggeredByPlayer && !m_TriggeredByEnemy)
        return true;
    const bool isPlayer = visitor.Layer() == Layers::Index("Player");
    const bool isEnemy = visitor.Layer() == Layers::Index("Enemy");
    return (m_TriggeredByPlayer && isPlayer) || (m_TriggeredByEnemy && isEnemy);
}

/// Raises `OnTriggered` if the body is of a selected kind. A trigger that works only once then destroys itself.
void ColliderTrigger::OnTriggerEnter(Collider& other)
{
    const auto body = other.AttachedBody();
    if (m_IsUsedUp || !body || !IsTriggeredBy(body->Object()))
        return;
    const bool worksOnlyOnce = m_DestroyOnTriggered;
    m_IsUsedUp = worksOnlyOnce;
    OnTriggered().Raise();
    if (worksOnlyOnce)
        Object().Destroy();    // at the end of the frame; until then, `m_IsUsedUp` stops further bodies
}
}
