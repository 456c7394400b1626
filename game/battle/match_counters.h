#pragma once

#include "game/frame/player_data.h"

#include <chrono>

// These functions add the results of a finished match to the counters in the player's profile.

namespace Korvane {
/// Adds to the total kills of zombies or of humans, depending on the mode.
void CountLifetimeKills(PlayerData& profile, GameMode mode, int kills);
/// Adds the kills and the match to the counters of the daily missions. `isOnline`: whether the match was played in a room.
void CountForDailyMissions(PlayerData& profile, int kills, bool isOnline);
/// Returns how many more Christmas gifts can count today.
int GiftsLeftToday(PlayerData& profile, std::chrono::local_seconds now);
/// Adds the souls (at Halloween) or gifts (at Christmas) collected in a match to the seasonal event. Returns how many of the gifts count:
/// at most ten on each day.
int CountSeasonalItems(PlayerData& profile, GameEventType season, std::chrono::local_seconds now, int souls, int gifts);
}
