#pragma once

#include "game/frame/playable_content.h"
#include "game/kinds/difficulty.h"
#include "game/kinds/game_length.h"
#include "game/kinds/game_mode.h"

namespace Korvane {
/// Unlocks what the player has earned with a match, and returns what is new. A cleared match unlocks the next difficulty and, in some
/// modes, settings for spawn speed and length. Any match may unlock another mode.
std::vector<Content> UnlockContent(PlayableContent& content, GameMode mode, bool isCleared, Difficulty difficulty,
                                   GameSpawnSpeed spawnSpeed);
}
