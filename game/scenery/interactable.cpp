#include "game/scenery/interactable.h"

#include "engine/physics/collider.h"
#include "game/player/interactor.h"
#include "game/player/player_controller.h"

namespace Korvane::Interaction {
namespace {
bool IsLocalPlayer(const Collider& body)
{
    const auto player = PlayerController::Instance();
    return player && &body.BodyObject() == &player->Object();
}
}

void Interactable::OnTriggerEnter(Collider& other)
{
    if (IsLocalPlayer(other))
        other.BodyObject().Get<Interactor>()->AddInteractable(*this);
}

void Interactable::OnTriggerExit(Collider& other)
{
    if (IsLocalPlayer(other))
        other.BodyObject().Get<Interactor>()->RemoveInteractable(*this);
}

/// Removes the object from the list of what the local player can use here, for example after another player has taken it.
void Interactable::OnDisable()
{
    if (const auto player = PlayerController::Instance())
        player->Get<Interactor>()->RemoveInteractable(*this);
}

void Interactable::Interact()
{
    if (!CanInteract()) {
        OnInteractFailure();
        return;
    }
    OnInteract();
    m_OnInteracted.Raise(*this);
}
}
