#include "game/items/master_controlled_item.h"

#include "engine/room/network_objects.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_pool_manager.h"
#include "game/player/player_controller.h"

namespace Korvane::Item {
void MasterControlledItemBase::OnEnable()
{
    if (IsMaster() && m_AutoDestroy)
        InGamePoolManager::Instance().DestroyFromNetworkAfter(Object(), m_DestroyTime);
}

/// On the master: gives the item to the first player who is near and can use it.
void MasterControlledItemBase::OnFrame()
{
    if (!IsMaster())
        return;
    for (const auto& player : InGameManager::Instance().GetAlivePlayers()) {
        const bool isNear = player->GetDistance(Object().Position()) <= m_PickupDistance;
        if (!isNear)
            continue;
        const bool wasPickedUp = OnPickup(*player);
        if (wasPickedUp) {
            NetworkObjects::Destroy(Object());
            return;
        }
    }
}
}
