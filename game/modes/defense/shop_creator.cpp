#include "game/modes/defense/shop_creator.h"

#include "engine/room/network_objects.h"
#include "game/battle/in_game_manager.h"
#include "game/modes/defense/shop.h"

namespace Korvane {
Routine ShopCreator::CoCreate()
{
    if (NetworkComponent::IsMaster()) {
        co_await InGameManager::CoAwaitBegin();
        m_SetUp(*NetworkObjects::Create(m_ShopName, Object().Position()).Get<Shop>());
    }
    Object().Destroy();
}
}
