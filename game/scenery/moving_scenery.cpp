#include "game/scenery/moving_scenery.h"

#include "engine/core/time.h"
#include "game/battle/in_game_pool_manager.h"

namespace Korvane {
/// Counts down the time to the next object of each kind, and creates this object when the time is over.
void MovingSceneryGenerator::OnFrame()
{
    for (auto& kind : m_ScenerySpawnData) {
        if (kind.secondsToNext > 0) {
            kind.secondsToNext -= Time::Delta();
            continue;
        }
        auto& object = InGamePoolManager::Instance().Get(kind.name, m_SceneryCreatePoint->Position());
        const auto scenery = object.Get<TrainSceneryObject>();
        scenery->m_SceneryDestroyPoint = m_SceneryDestroyPoint;
        scenery->m_Work = true;    // lets it move
        const float secondsBetweenObjects = kind.duration;
        kind.secondsToNext = secondsBetweenObjects;
    }
}

void TrainSceneryObject::OnFrame()
{
    if (!m_Work)
        return;
    Object().SetPosition(Object().Position() + m_Velocity * Time::Delta());
    if (Object().Position().x < m_SceneryDestroyPoint->Position().x)
        InGamePoolManager::Instance().Return(Object());
}
}
