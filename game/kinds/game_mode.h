#pragma once

#include <cstdint>

namespace Korvane {
/// What is played. `game/frame/mode_table.h` tells what is known of each.
enum class GameMode : int32_t {
    None = 0,
#define MODE(number, name) name = number,
#define EARNED_MODE(number, name) name = number,
#include "game/kinds/modes.inc"
};
}
