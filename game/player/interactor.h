#pragma once

#include "engine/scene/component.h"

#include <vector>

namespace Korvane {
namespace Interaction {
class Interactable;
}

/// Whether the player with this number is alive and near enough to use something at this place. Always true for the local player.
/// Receivers of remote calls use it to check the caller.
bool IsInReach(int player, Vec2 place);

/// A test of the sender for `NetworkComponent::Receive`: accepts calls from players who are near enough to use this object.
inline auto FromUsersOf(const Component& usable)
{
    return [&usable](int sender) { return IsInReach(sender, usable.Object().Position()); };
}

/// Knows which objects the local player can use at the moment, and uses the nearest one. Each `Interactable` adds itself when the player
/// comes into its zone, and removes itself when the player leaves it.
class Interactor : public Component {
public:
    void AddInteractable(Interaction::Interactable& interactable);
    void RemoveInteractable(Interaction::Interactable& interactable);
    /// Uses the nearest object, the one whose text the interact button shows.
    void Interact();

private:
    void OnFrame() override { UpdateInteractButton(); }
    void UpdateInteractButton() const;
    Ref<Interaction::Interactable> FindNearest() const;

    std::vector<Ref<Interaction::Interactable>> m_AvailableInteractables;
};
}
