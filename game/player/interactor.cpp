#include "game/player/interactor.h"

#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_ui_manager.h"
#include "game/player/player_controller.h"
#include "game/scenery/interactable.h"

#include <algorithm>
#include <limits>

namespace Korvane {
using Interaction::Interactable;

bool IsInReach(int player, Vec2 place)
{
    constexpr float Reach = 8;    // units: the widest zone, and what he walks while word of it travels
    if (player == RoomClient::Main().LocalPlayer().Number)
        return true;
    const auto figure = InGameManager::Instance().GetPlayerControllerByActorNumber(player);
    return figure && figure->Health().Alive() && figure->GetDistance(place) <= Reach;
}

void Interactor::AddInteractable(Interactable& thing)
{
    if (std::ranges::count(m_AvailableInteractables, &thing) > 0)
        return;
    m_AvailableInteractables.emplace_back(thing);
    TellWhatIsNext();
}

void Interactor::RemoveInteractable(Interactable& thing)
{
    std::erase_if(m_AvailableInteractables, [&](const auto& known) { return !known || known == &thing; });
    if (m_AvailableInteractables.empty() && InGameUIManager::HasInstance())
        InGameUIManager::Instance().HideInteractButton();
}

/// Prices change while he stands there, and so does the nearest thing as he walks.
void Interactor::TellWhatIsNext() const
{
    if (const auto next = FindNearest())
        InGameUIManager::Instance().ShowInteractButton(next->InteractMessage());
}

void Interactor::Interact()
{
    if (const auto next = FindNearest())
        next->Interact();
}

Ref<Interactable> Interactor::FindNearest() const
{
    const auto distance = [this](const Ref<Interactable>& thing) {
        return thing ? Distance(thing->Object().Position(), Object().Position()) : std::numeric_limits<float>::max();
    };
    const auto nearest = std::ranges::min_element(m_AvailableInteractables, {}, distance);
    return nearest == m_AvailableInteractables.end() ? nullptr : *nearest;
}
}
