#include "game/battle/match_counters.h"

#include "game/frame/mode_table.h"

namespace Korvane {
namespace {
constexpr int MaxGiftsPerDay = 10;

struct DailyGoal {
    int Count;
    DailyMission Mission;
};
constexpr DailyGoal KillGoals[] = {{250, DailyMission::KillEnemies250},
                                   {500, DailyMission::KillEnemies500},
                                   {750, DailyMission::KillEnemies750},
                                   {1000, DailyMission::KillEnemies1000},
                                   {2000, DailyMission::KillEnemies2000}};
constexpr DailyGoal PlayGoals[] = {
    {1, DailyMission::PlayAnyGameMode1}, {3, DailyMission::PlayAnyGameMode3}, {5, DailyMission::PlayAnyGameMode5}};
constexpr DailyGoal OnlineGoals[] = {{1, DailyMission::PlayMultiplayer1},
                                     {3, DailyMission::PlayMultiplayer3},
                                     {5, DailyMission::PlayMultiplayer5},
                                     {10, DailyMission::PlayMultiplayer10}};

/// Raises a counter of the profile and completes the missions whose goals it has reached.
void RaiseCounter(PlayerData& profile, int& counter, int amount, std::span<const DailyGoal> goals)
{
    counter += amount;
    for (const auto& goal : goals) {
        if (counter >= goal.Count)
            profile.SetMissionClear(goal.Mission);
    }
}
}

void CountLifetimeKills(PlayerData& profile, GameMode mode, int kills)
{
    if (HasTrait(mode, ModeTrait::CountsZombieKills))
        profile.totalZombieKills += kills;
    else
        profile.totalHumanKills += kills;
}

void CountDailyMissions(PlayerData& profile, int kills, bool isOnline)
{
    RaiseCounter(profile, profile.dailyKillCount, kills, KillGoals);
    constexpr int thisMatch = 1;
    if (isOnline)
        RaiseCounter(profile, profile.dailyMultiplayCount, thisMatch, OnlineGoals);
    else
        RaiseCounter(profile, profile.dailyPlayCount, thisMatch, PlayGoals);
}

namespace {
struct Date {
    int Year;
    int DayOfMonth;
    explicit Date(std::chrono::local_seconds now)
    {
        const std::chrono::year_month_day date{floor<std::chrono::days>(now)};
        Year = static_cast<int>(date.year());
        DayOfMonth = static_cast<int>(static_cast<unsigned>(date.day()));
    }
};
}

int GiftsLeftToday(PlayerData& profile, std::chrono::local_seconds now)
{
    const Date today(now);
    const auto& collectedToday = profile.GetGameEventData(today.Year).Christmas.GetDailyCollectedGifts(today.DayOfMonth);
    return MaxGiftsPerDay - collectedToday.CollectedGifts;
}

/// Adds the items collected in a match to the current seasonal event: souls at Halloween, gifts at Christmas. At most `MaxGiftsPerDay`
/// gifts count on each day. Lowers `gifts` to the number that still counts today, but leaves it unchanged if that number is 0: so don't use
/// `gifts` after this call.
void CountSeasonalItems(PlayerData& profile, GameEventType season, std::chrono::local_seconds now, int souls, int& gifts)
{
    const Date today(now);
    auto& events = profile.GetGameEventData(today.Year);
    if (season == GameEventType::Halloween) {
        events.Halloween.CollectedSouls += souls;
        return;
    }
    const int remaining = GiftsLeftToday(profile, now);
    if (remaining <= 0)
        return;    // the player has already collected as many gifts as count on one day
    gifts = std::min(gifts, remaining);
    events.Christmas.AddDailyCollectedGifts(today.DayOfMonth, gifts);
    events.Christmas.CollectedGifts += gifts;
}
}
