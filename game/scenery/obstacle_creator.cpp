#include "game/scenery/obstacle_creator.h"

#include "engine/room/network_objects.h"
#include "game/battle/in_game_manager.h"
#include "game/scenery/obstacle_base.h"

namespace Korvane {
/// Creates the obstacle if this is the master's machine. Then destroys this object, which only marks the place.
Routine ObstacleCreator::CoCreate()
{
    if (NetworkComponent::IsMaster()) {
        if (m_ObstacleName.empty())
            throw Error("Obstacle Name is required.");
        co_await InGameManager::CoAwaitBegin();
        const auto obstacle = NetworkObjects::Create(m_ObstacleName, Object().Position()).Get<ObstacleBase>();
        obstacle->ForceInitialize();    // must come first, because it sets the health as well
        if (m_NewHealth > 0)
            obstacle->SetHealthBeforeBonuses(m_NewHealth);
    }
    Object().Destroy();
}
}
