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

/// Adds the kills and the match to the counters of the daily missions. Matches in a room have a counter of their own.
void CountForDailyMissions(PlayerData& profile, int kills, bool isOnline)
{
    RaiseCounter(profile, profile.dailyKillCount, kills, KillGoals);
    constexpr int oneMatch = 1;
    if (isOnline)
        RaiseCounter(profile, profile.dailyMultiplayCount, oneMatch, OnlineGoals);
    else
        RaiseCounter(profile, profile.dailyPlayCount, oneMatch, PlayGoals);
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

namespace {
/// Adds the gifts that still count today to the Christmas event in the profile. Returns their number.
int CountGifts(PlayerData& profile, std::chrono::local_seconds now, int gifts)
{
    const int giftsLeft = GiftsLeftToday(profile, now);
    if (giftsLeft <= 0)
        return 0;
    const Date today(now);
    const int counted = std::min(gifts, giftsLeft);
    auto& christmas = profile.GetGameEventData(today.Year).Christmas;
    christmas.AddDailyCollectedGifts(today.DayOfMonth, counted);
    christmas.CollectedGifts += counted;
    return counted;
}
}

/// Adds the souls or gifts collected in a match to the current seasonal event. Returns how many of the gifts count.
int CountSeasonalItems(PlayerData& profile, GameEventType season, std::chrono::local_seconds now, int souls, int gifts)
{
    if (season == GameEventType::Christmas)
        return CountGifts(profile, now, gifts);
    profile.GetGameEventData(Date(now).Year).Halloween.CollectedSouls += souls;
    return 0;
}
}
