#include "game/battle/effect_limiter.h"

#include "game/battle/in_game_pool_manager.h"

namespace Korvane {
SceneObject& EffectLimiter::Add(std::string_view pool, Vec2 position, Turn rotation)
{
    auto& pools = InGamePoolManager::Instance();
    std::erase_if(m_Objects, [](const auto& object) { return !object || !object->IsSelfActive(); });
    if (m_Objects.size() >= m_MaxObjects) {
        pools.Return(*m_Objects.front());
        m_Objects.erase(m_Objects.begin());
    }
    return *m_Objects.emplace_back(pools.Get(pool, position, rotation));
}
}
