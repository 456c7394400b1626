#pragma once

#include "game/frame/global_data.h"

#include <limits>

namespace Korvane {
/// What the chosen spawn speed does to an arena.
struct SpawnPace {
    float WarningSeconds;    // from a door's red light to its enemy
    int MaxSpawnFactor;      // 0: as many as come
    float RespawnTimeFactor;

    static const SpawnPace& Current()
    {
        static constexpr SpawnPace paces[] = {{3, 1, 1}, {2, 2, 0.75f}, {1, 0, 0.5f}};    // `Normal` to `SuperFast`
        return paces[std::max(static_cast<int>(GlobalData::GameSpawnSpeed), 0)];
    }
    int GetMaxSpawn(int maxSpawn) const { return MaxSpawnFactor > 0 ? maxSpawn * MaxSpawnFactor : std::numeric_limits<int>::max(); }
};
}
