#pragma once

#include "game/frame/player_data.h"

#include <chrono>

// What a finished match adds to the player's counters.

namespace Korvane {
/// Over all his life: people, or the undead.
void CountLifetimeKills(PlayerData& profile, GameMode mode, int kills);
/// Toward the missions of the day.
void CountDailyMissions(PlayerData& profile, int kills, bool isOnline);
/// How many more gifts the day may bring him.
int GiftsLeftToday(PlayerData& profile, std::chrono::local_seconds now);
/// Toward the event of the season. No more than ten gifts a day count; `gifts` shrinks to those that do.
void CountSeason(PlayerData& profile, GameEventType season, std::chrono::local_seconds now, int souls, int& gifts);
}
