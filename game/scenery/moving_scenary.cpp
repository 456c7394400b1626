#include "game/scenery/moving_scenary.h"

#include "engine/core/time.h"
#include "game/battle/in_game_pool_manager.h"

Routine MovingScenaryGenerator::CoWork()
{
    co_await DependencyController::WaitUntilLoaded<InGamePoolManager>();
    m_ScenarySpawnTime.assign(m_ScenarySpawnData.size(), 0);
    m_Work = true;
}

void MovingScenaryGenerator::OnFrame()
{
    if (!m_Work)
        return;
    for (size_t i = 0; i < m_ScenarySpawnTime.size(); ++i) {
        if (m_ScenarySpawnTime[i] > 0) {
            m_ScenarySpawnTime[i] -= Time::Delta();
            continue;
        }
        const auto& stream = m_ScenarySpawnData[i];
        const auto thing = InGamePoolManager::Instance().Get(stream.name, m_ScenaryCreatePoint->Position()).Get<TrainScenaryObject>();
        thing->m_ScenaryDestroyPoint = m_ScenaryDestroyPoint;
        thing->m_Work = true;
        m_ScenarySpawnTime[i] = stream.duration;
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
