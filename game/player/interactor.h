#pragma once

#include "engine/scene/component.h"

#include <vector>

namespace Korvane {
namespace Interaction {
class Interactable;
}

/// The things that the player at this machine can use where he stands. They tell it themselves.
class Interactor : public Component {
public:
    void AddInteractable(Interaction::Interactable& thing);
    void RemoveInteractable(Interaction::Interactable& thing);
    /// Uses the nearest.
    void Interact();

private:
    std::vector<Ref<Interaction::Interactable>> m_AvailableInteractables;
};
}
