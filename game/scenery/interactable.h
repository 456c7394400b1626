#pragma once

#include "engine/core/event.h"
#include "engine/room/network_component.h"

#include <string>

namespace Korvane::Interaction {
class Interactable;
using InteractableEvent = Event<Interactable&>;

/// What the player can use while he stands in its trigger: loot, doors, hiding places.
class Interactable : public NetworkComponent {
public:
    /// On the button.
    virtual std::string InteractMessage() const = 0;
    /// One use, by the player at this machine.
    void Interact();

    InteractableEvent& OnInteracted() { return m_OnInteracted; }

protected:
    virtual bool CanInteract() const { return true; }
    virtual void OnInteract() = 0;
    virtual void OnInteractFailure() {}
    void OnTriggerExit(Collider& other) override;

private:
    void OnDisable() override;
    void OnTriggerEnter(Collider& other) override;

    InteractableEvent m_OnInteracted;
};
}
