#pragma once

#include <cstdint>

namespace Korvane {
/// The modes, difficulties and other options of a match that the player must unlock. Profiles store each one by its name.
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
