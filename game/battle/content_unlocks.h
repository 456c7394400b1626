#pragma once

#include "game/frame/playable_content.h"
#include "game/kinds/difficulty.h"
#include "game/kinds/game_length.h"
#include "game/kinds/game_mode.h"

namespace Korvane {
/// Opens what a match has earned: after a clear, the next difficulty and the choice of speed and length; after any, the next
/// mode. Returns what is new.
std::vector<Content> UnlockContent(PlayableContent& content, GameMode mode, bool isCleared, Difficulty difficulty,
                                   GameSpawnSpeed spawnSpeed);
}
