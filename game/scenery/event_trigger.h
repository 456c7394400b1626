#pragma once

#include "engine/core/event.h"
#include "engine/scene/component.h"

namespace Korvane {
/// A place where something begins once somebody comes. Each machine sees for itself who does.
class EventTrigger : public Component {
public:
    Event<>& OnTriggered() { return m_OnTriggered; }

private:
    Event<> m_OnTriggered;
};

/// One that bodies set off by coming in. With neither side chosen, anybody's does.
class ColliderTrigger : public EventTrigger {
public:
    // Set by the level.
    bool m_DestroyOnTriggered = true;    // once, and it is gone
    bool m_TriggeredByPlayer = true, m_TriggeredByEnemy = false;

private:
    void OnTriggerEnter(Collider& other) override;
    bool Concerns(const SceneObject& comer) const;

    bool m_Destroyed = false;
};
}
