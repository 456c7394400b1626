#pragma once

#include "engine/core/event.h"
#include "engine/room/network_component.h"

#include <string>

namespace Korvane::Interaction {
class Interactable;
using InteractableEvent = Event<Interactable&>;

/// An object that the local player can use while standing in its trigger collider, such as loot, doors and hiding places.
class Interactable : public NetworkComponent {
public:
    /// Returns the text for the interact button.
    virtual std::string InteractMessage() const = 0;
    /// Called when the local player presses the interact button: uses the object if `CanInteract()` allows it.
    void Interact();

    /// Raised on the machine of the player who has used the object.
    InteractableEvent& OnInteracted() { return m_OnInteracted; }

protected:
    virtual bool CanInteract() const { return true; }
    virtual void OnInteract() = 0;
    virtual void OnInteractFailure() {}    // called instead of `OnInteract` if `CanInteract()` is false
    void OnTriggerExit(Collider& other) override;

private:
    void OnDisable() override;
    void OnTriggerEnter(Collider& other) override;

    InteractableEvent m_OnInteracted;
};
}
