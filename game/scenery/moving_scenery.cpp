#include "game/scenery/moving_scenery.h"

#include "engine/core/time.h"
#include "game/battle/in_game_pool_manager.h"

namespace Korvane {
void MovingSceneryGenerator::OnFrame()
{
    for (auto& stream : m_ScenerySpawnData) {
        if (stream.rest > 0) {
            stream.rest -= Time::Delta();
            continue;
        }
        const auto thing = InGamePoolManager::Instance().Get(stream.name, m_SceneryCreatePoint->Position()).Get<TrainSceneryObject>();
        thing->m_SceneryDestroyPoint = m_SceneryDestroyPoint;
        thing->m_Work = true;
        stream.rest = stream.duration;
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
