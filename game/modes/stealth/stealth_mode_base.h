#pragma once

#include "game/modes/framework/game_mode_base.h"

namespace Korvane {
/// A mission that can be won unseen.
class StealthModeBase : public GameModeBase {};
}
