#include "game/battle/match_counters.h"

#include "game/frame/mode_table.h"

namespace Korvane {
namespace {
constexpr int GiftsADay = 10;

struct Goal {
    int Count;
    DailyMission Mission;
};
constexpr Goal KillGoals[] = {{250, DailyMission::KillEnemies250},
                              {500, DailyMission::KillEnemies500},
                              {750, DailyMission::KillEnemies750},
                              {1000, DailyMission::KillEnemies1000},
                              {2000, DailyMission::KillEnemies2000}};
constexpr Goal PlayGoals[] = {
    {1, DailyMission::PlayAnyGameMode1}, {3, DailyMission::PlayAnyGameMode3}, {5, DailyMission::PlayAnyGameMode5}};
constexpr Goal OnlineGoals[] = {{1, DailyMission::PlayMultiplayer1},
                                {3, DailyMission::PlayMultiplayer3},
                                {5, DailyMission::PlayMultiplayer5},
                                {10, DailyMission::PlayMultiplayer10}};

void Count(PlayerData& profile, int& counter, int more, std::span<const Goal> goals)
{
    counter += more;
    for (const auto& goal : goals) {
        if (counter >= goal.Count)
            profile.SetMissionClear(goal.Mission);
    }
}
}

void CountLifetimeKills(PlayerData& profile, GameMode mode, int kills)
{
    (HasTrait(mode, ModeTrait::Undead) ? profile.totalZombieKills : profile.totalHumanKills) += kills;
}

void CountDailyMissions(PlayerData& profile, int kills, bool isOnline)
{
    Count(profile, profile.dailyKillCount, kills, KillGoals);
    if (isOnline)
        Count(profile, profile.dailyMultiplayCount, 1, OnlineGoals);
    else
        Count(profile, profile.dailyPlayCount, 1, PlayGoals);
}

namespace {
struct Day {
    int Year, OfMonth;
    explicit Day(std::chrono::local_seconds now)
    {
        const std::chrono::year_month_day date{floor<std::chrono::days>(now)};
        Year = static_cast<int>(date.year());
        OfMonth = static_cast<int>(static_cast<unsigned>(date.day()));
    }
};
}

int GiftsLeftToday(PlayerData& profile, std::chrono::local_seconds now)
{
    const Day today(now);
    return GiftsADay - profile.GetGameEventData(today.Year).Christmas.GetDailyCollectedGifts(today.OfMonth).CollectedGifts;
}

void CountSeason(PlayerData& profile, GameEventType season, std::chrono::local_seconds now, int souls, int& gifts)
{
    const Day today(now);
    auto& events = profile.GetGameEventData(today.Year);
    if (season == GameEventType::Halloween) {
        events.Halloween.CollectedSouls += souls;
        return;
    }
    const int room = GiftsLeftToday(profile, now);
    if (room <= 0)
        return;
    gifts = std::min(gifts, room);
    events.Christmas.AddDailyCollectedGifts(today.OfMonth, gifts);
    events.Christmas.CollectedGifts += gifts;
}
}
