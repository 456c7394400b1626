#include "game/scenery/moving_scenary.h"

#include "engine/core/time.h"
#include "game/battle/in_game_pool_manager.h"

void MovingScenaryGenerator::OnFrame()
{
    for (auto& stream : m_ScenarySpawnData) {
        if (stream.rest > 0) {
            stream.rest -= Time::Delta();
            continue;
        }
        const auto thing = InGamePoolManager::Instance().Get(stream.name, m_ScenaryCreatePoint->Position()).Get<TrainScenaryObject>();
        thing->m_ScenaryDestroyPoint = m_ScenaryDestroyPoint;
        thing->m_Work = true;
        stream.rest = stream.duration;
    }
}

void TrainScenaryObject::OnFrame()
{
    if (!m_Work)
        return;
    Object().SetPosition(Object().Position() + m_Velocity * Time::Delta());
    if (Object().Position().x < m_ScenaryDestroyPoint->Position().x)
        InGamePoolManager::Instance().Return(Object());
}
