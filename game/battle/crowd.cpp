#include "game/battle/crowd.h"

#include "game/battle/in_game_pool_manager.h"

namespace Korvane {
SceneObject& Crowd::Add(std::string_view pool, Vec2 position, Turn rotation)
{
    auto& pools = InGamePoolManager::Instance();
    std::erase_if(m_Things, [](const auto& thing) { return !thing || !thing->IsSelfActive(); });
    if (m_Things.size() >= m_Most) {
        pools.Return(*m_Things.front());
        m_Things.erase(m_Things.begin());
    }
    return *m_Things.emplace_back(pools.Get(pool, position, rotation));
}
}
