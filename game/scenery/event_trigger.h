#pragma once

#include "engine/core/event.h"
#include "engine/scene/component.h"

namespace Korvane {
/// Base class of triggers that start something in a level. Each machine raises `OnTriggered` for itself, without synchronization.
class EventTrigger : public Component {
public:
    Event<>& OnTriggered() { return m_OnTriggered; }

private:
    Event<> m_OnTriggered;
};

/// Raises `OnTriggered` when a body of the selected kinds enters its trigger collider. If no kind is selected, every body counts.
class ColliderTrigger : public EventTrigger {
public:
    // Set by the level.
    bool m_DestroyOnTriggered = true;    // true: works only once, then the object is destroyed
    bool m_TriggeredByPlayer = true;
    bool m_TriggeredByEnemy = false;

private:
    void OnTriggerEnter(Collider& other) override;
    bool IsTriggeredBy(const SceneObject& visitor) const;

    bool m_IsUsedUp = false;
};
}
