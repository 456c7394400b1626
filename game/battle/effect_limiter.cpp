#include "game/battle/effect_limiter.h"

#include "game/battle/in_game_pool_manager.h"

namespace Korvane {
/// Takes an effect from the pool group named `pool` and shows it. If this limiter already shows its maximum, its oldest effect returns to
/// its pool first.
SceneObject& EffectLimiter::Add(std::string_view pool, Vec2 position, Turn rotation)
{
    auto& pools = InGamePoolManager::Instance();
    const auto hasEnded = [](const auto& object) { return !object || !object->IsSelfActive(); };
    std::erase_if(m_Objects, hasEnded);
    if (m_Objects.size() >= m_MaxObjects) {
        pools.Return(*m_Objects.front());
        m_Objects.erase(m_Objects.begin());
    }
    return *m_Objects.emplace_back(pools.Get(pool, position, rotation));
}
}
