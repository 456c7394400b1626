#pragma once

#include <cstdint>

namespace Korvane {
/// What must be earned before it can be chosen for a match. Profiles store each under its name.
enum class Content : uint8_t {
    NormalDifficulty,
    HardDifficulty,
    ExtremeDifficulty,
    NightmareDifficulty,
    UltraNightmareDifficulty,
    HellsHighwayDifficulty,
#define EARNED_MODE(number, name) GameMode##name,
#include "game/kinds/modes.inc"
    GameSpawnSpeedFast,
    GameSpawnSpeedSuperFast,
    GameLength
};
}
