#pragma once

#include "engine/scene/component.h"

#include <vector>

namespace Korvane {
namespace Interaction {
class Interactable;
}

/// Whether a player in the room can use what stands here: he lives and is near, as far as this machine knows. Receivers
/// ask it about their caller.
bool IsInReach(int player, Vec2 place);

/// For `Receive`: only who can use this thing may call.
inline auto FromUsersOf(const Component& thing)
{
    return [&thing](int sender) { return IsInReach(sender, thing.Object().Position()); };
}

/// The things that the player at this machine can use where he stands. They tell it themselves.
class Interactor : public Component {
public:
    void AddInteractable(Interaction::Interactable& thing);
    void RemoveInteractable(Interaction::Interactable& thing);
    /// Uses the nearest: the one that the button names.
    void Interact();

private:
    void OnFrame() override { TellWhatIsNext(); }
    void TellWhatIsNext() const;
    Ref<Interaction::Interactable> FindNearest() const;

    std::vector<Ref<Interaction::Interactable>> m_AvailableInteractables;
};
}
