#include "game/player/interactor.h"

#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_ui_manager.h"
#include "game/player/player_controller.h"
#include "game/scenery/interactable.h"

#include <algorithm>
#include <limits>

namespace Korvane {
using Interaction::Interactable;

/// Whether the player with this number is alive and near enough to use something at this place. Always true for the local player: only
/// calls from other machines need the check.
bool IsInReach(int player, Vec2 place)
{
    constexpr float reach = 8;    // units; more than the size of any zone, because this machine gets the positions of other players late
    if (player == RoomClient::Main().LocalPlayer().Number)
        return true;
    const auto character = InGameManager::Instance().GetPlayerControllerByActorNumber(player);
    return character && character->Health().Alive() && character->GetDistance(place) <= reach;
}

void Interactor::AddInteractable(Interactable& interactable)
{
    const bool isKnown = std::ranges::count(m_AvailableInteractables, &interactable) > 0;
    if (isKnown)
        return;
    m_AvailableInteractables.emplace_back(interactable);
    UpdateInteractButton();
}

void Interactor::RemoveInteractable(Interactable& interactable)
{
    // Also removes objects that have been destroyed since; their references are null.
    std::erase_if(m_AvailableInteractables, [&](const auto& known) { return !known || known == &interactable; });
    if (m_AvailableInteractables.empty() && InGameUIManager::HasInstance())
        InGameUIManager::Instance().HideInteractButton();
}

/// Shows the text of the nearest object on the interact button. Called in each frame, because the player moves and prices change.
void Interactor::UpdateInteractButton() const
{
    if (const auto nearest = FindNearest())
        InGameUIManager::Instance().ShowInteractButton(nearest->InteractMessage());
}

void Interactor::Interact()
{
    if (const auto nearest = FindNearest())
        nearest->Interact();
}

/// Returns the nearest object that the player can use, or null.
Ref<Interactable> Interactor::FindNearest() const
{
    // An object that was destroyed since it was added is null. It counts as infinitely far away.
    const auto distanceTo = [this](const Ref<Interactable>& interactable) {
        return interactable ? Distance(interactable->Object().Position(), Object().Position()) : std::numeric_limits<float>::max();
    };
    const auto nearest = std::ranges::min_element(m_AvailableInteractables, {}, distanceTo);
    return nearest == m_AvailableInteractables.end() ? nullptr : *nearest;
}
}
