#include "game/items/item_base.h"

#include "game/battle/in_game_pool_manager.h"
#include "game/player/player_controller.h"

namespace Korvane::Item {
void ItemBase::OnPooledObjectBeforeActive()
{
    m_Destroyed = false;
    if (m_AutoDestroy)
        InGamePoolManager::Instance().Return(Object(), m_DestroyTime);
}

/// Gives the item to the local player who comes near. If it is of no use to the player, it stays on the ground.
void ItemBase::OnFrame()
{
    const auto player = PlayerController::Instance();
    if (m_Destroyed || !player || player->Health().Dead())
        return;
    const bool isNear = player->GetDistance(Object().Position()) <= m_PickupDistance;
    if (!isNear)
        return;
    const bool wasPickedUp = OnPickup();
    m_Destroyed = wasPickedUp;    // until the pool uses the object for a new item
    if (wasPickedUp)
        InGamePoolManager::Instance().Return(Object());
}
}
