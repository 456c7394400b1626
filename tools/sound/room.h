#pragma once

#include "tools/sound/signal.h"

/// Adds the answer of a room to a sound. `seconds` is the time in which it dies away, `level` its share, and `dark`
/// the frequency above which the walls swallow most. The sound grows by the room's tail.
void AddRoom(Stereo& sound, float seconds, float level, float dark);
