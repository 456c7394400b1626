#pragma once

#include "game/frame/global_data.h"

#include <limits>

namespace Korvane {
/// How the spawn speed that the player has chosen changes an arena mode.
struct SpawnPace {
    float WarningSeconds;       // from the red light of a door until its unit spawns
    int MaxSpawnFactor;         // multiplies the maximum number of units alive at once; 0: no maximum
    float RespawnTimeFactor;    // multiplies the time between two groups of units

    static const SpawnPace& Current()
    {
        static constexpr SpawnPace paces[] = {{3, 1, 1}, {2, 2, 0.75f}, {1, 0, 0.5f}};    // `Normal`, `Fast`, `SuperFast`
        const int index = std::max(static_cast<int>(GlobalData::GameSpawnSpeed), 0);      // `None` counts as `Normal`
        return paces[index];
    }
    /// Returns the maximum number of units alive at once. `basicMaxSpawn` is the one at normal spawn speed.
    int GetMaxSpawn(int basicMaxSpawn) const
    {
        return MaxSpawnFactor > 0 ? basicMaxSpawn * MaxSpawnFactor : std::numeric_limits<int>::max();
    }
};
}
