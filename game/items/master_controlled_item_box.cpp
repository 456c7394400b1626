#include "game/items/master_controlled_item_box.h"

#include "engine/physics/body.h"
#include "engine/room/network_objects.h"
#include "game/battle/in_game_manager.h"
#include "game/player/player_controller.h"

namespace Korvane::Item {
void MasterControlledItemBox::OnPooledObjectBeforeActive()
{
    ItemBox::OnPooledObjectBeforeActive();
    // Only the master simulates the box; other machines receive its position.
    const bool isMovedByNetwork = !NetworkComponent::IsMaster();
    Get<Body>()->SetKinematic(isMovedByNetwork);
}

bool MasterControlledItemBox::IsPlayerNear() const
{
    if (!NetworkComponent::IsMaster())
        return false;
    return std::ranges::any_of(InGameManager::Instance().Players(), [this](const auto& player) {
        return player.Character && player.Character->GetDistance(Object().Position()) <= m_DestroyDistance;
    });
}

SceneObject& MasterControlledItemBox::CreateItem(const std::string& name) const
{
    return NetworkObjects::Create(name, Object().Position(), Object().Rotation());
}

void MasterControlledItemBox::RemoveBox() { NetworkObjects::Destroy(Object()); }
}
