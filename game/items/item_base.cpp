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

void ItemBase::OnFrame()
{
    const auto player = PlayerController::Instance();
    if (m_Destroyed || !player || player->Health().Dead() || player->GetDistance(Object().Position()) > m_PickupDistance)
        return;
    m_Destroyed = OnPickup();
    if (m_Destroyed)
        InGamePoolManager::Instance().Return(Object());
}
}
