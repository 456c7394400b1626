#pragma once

#include "game/kinds/game_mode.h"

namespace Korvane {
enum class GameMode : int32_t {
    None = 0,
#define MODE(number, name) name = number,
#define EARNED_MODE(number, name) name = number,
#include "game/kinds/modes.inc"
};
}
