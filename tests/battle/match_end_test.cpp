#include "game/battle/content_unlocks.h"
#include "game/battle/match_achievements.h"
#include "game/battle/match_counters.h"
#include "game/kinds/content.h"
#include "game/kinds/modes.h"

#include <gtest/gtest.h>

using namespace Korvane;

namespace {
using Opened = Content;

struct UnlockCase {
    GameMode Mode;
    bool IsCleared;
    Difficulty Difficulty;
    GameSpawnSpeed Speed;
    std::vector<Opened> First, Again;    // what the first match unlocks, and what the same match unlocks when it is played again
};
// clang-format off
const UnlockCase UnlockCases[] = {
    {GameMode::Bodycount, false, Difficulty::Easy, GameSpawnSpeed::Normal, {Opened::GameModeGunGame}, {}},
    {GameMode::Onslaught, true, Difficulty::Easy, GameSpawnSpeed::Normal,
     {Opened::NormalDifficulty, Opened::GameSpawnSpeedFast, Opened::GameLength, Opened::GameModeTermination}, {}},
    {GameMode::ZombieGunGame, true, Difficulty::HellsHighway, GameSpawnSpeed::Fast,
     {Opened::GameSpawnSpeedSuperFast, Opened::GameLength, Opened::GameModeTrainAssaultZ}, {}},
    {GameMode::GunGame, true, Difficulty::HellsHighway, GameSpawnSpeed::SuperFast, {Opened::GameLength, Opened::GameModeOnslaught}, {}},
    {GameMode::Siege, true, Difficulty::UltraNightmare, GameSpawnSpeed::Normal, {Opened::HellsHighwayDifficulty, Opened::GameModePursuit}, {}},
    // It also unlocks ZombieInvasion, which is unlocked from the start.
    {GameMode::Termination, false, Difficulty::Easy, GameSpawnSpeed::Normal, {Opened::GameModeTotallyRandomMess}, {}},
    {GameMode::VIPEscort, false, Difficulty::Easy, GameSpawnSpeed::Normal, {}, {}},
};
// clang-format on
}

TEST(MatchEndTest, WhatIsEarnedOpensOnce)
{
    for (const auto& match : UnlockCases) {
        SCOPED_TRACE(EnumName(match.Mode));
        PlayableContent content;
        const auto play = [&] { return UnlockContent(content, match.Mode, match.IsCleared, match.Difficulty, match.Speed); };
        EXPECT_EQ(play(), match.First);
        EXPECT_EQ(play(), match.Again);
    }
}

TEST(MatchEndTest, AMatchOpensOneModeAtATime)
{
    PlayableContent content;
    content.FromJson(*Json::Parse(R"({"GameModeZombieInvasion": false})"));
    const auto play = [&] { return UnlockContent(content, GameMode::Termination, false, Difficulty::Easy, GameSpawnSpeed::Normal); };
    EXPECT_EQ(play(), std::vector{Opened::GameModeTotallyRandomMess});
    EXPECT_EQ(play(), std::vector{Opened::GameModeZombieInvasion});
}

TEST(MatchEndTest, HonoursFollowTheMatchAndTheLife)
{
    using enum Achievement;
    PlayerData life;
    PerkData perk{.perkType = PerkType::Rifleman, .level = 50, .tier = 4};
    const MatchEnd lost{.GameMode = GameMode::Bodycount, .Difficulty = Difficulty::Hard};
    EXPECT_EQ(EarnedAchievements(lost, life, perk), std::vector{PerkMasterRifleman});

    auto won = lost;
    won.IsCleared = won.HasReachedPaidLevel = true;
    life.totalZombieKills = 500;
    life.totalHumanKills = 249;
    life.killedHandGrenade = 100;
    perk.tier = 5;
    EXPECT_EQ(EarnedAchievements(won, life, perk), (std::vector{LevelUp, PerkMasterRifleman, TheMountainOfCorpses, Hardcore, ZombieSlayer1,
                                                                ZombieSlayer2, PineAppleSuprise, Privilege}));

    const MatchEnd loud{.GameMode = GameMode::Sabotage, .Difficulty = Difficulty::Easy, .IsCleared = true, .WentLoud = true};
    EXPECT_EQ(EarnedAchievements(loud, {}, {}), (std::vector{Achievement::Sabotage, StealthIsAnOption}));
}

TEST(MatchEndTest, ADayTotalCanClearSeveralMissions)
{
    PlayerData profile;
    profile.dailyKillCount = 240;
    CountForDailyMissions(profile, 270, false);
    CountForDailyMissions(profile, 0, true);
    EXPECT_EQ(profile.clearedDailyMissions, (std::vector{DailyMission::KillEnemies250, DailyMission::KillEnemies500,
                                                         DailyMission::PlayAnyGameMode1, DailyMission::PlayMultiplayer1}));
}

TEST(MatchEndTest, OnlySomeModesCountTheUndead)
{
    PlayerData profile;
    CountLifetimeKills(profile, GameMode::WaveDefenseZ, 5);
    CountLifetimeKills(profile, GameMode::PilotRescueZ, 7);
    EXPECT_EQ(profile.totalZombieKills, 5);
    EXPECT_EQ(profile.totalHumanKills, 7);
}

TEST(MatchEndTest, OnlyTenGiftsADayCount)
{
    using namespace std::chrono;
    const local_seconds evening = local_days(2024y / December / 24) + 20h;
    PlayerData profile;
    constexpr int souls = 9;
    EXPECT_EQ(CountSeasonalItems(profile, GameEventType::Christmas, evening, souls, 7), 7);
    EXPECT_EQ(CountSeasonalItems(profile, GameEventType::Christmas, evening, souls, 5), 3);
    EXPECT_EQ(CountSeasonalItems(profile, GameEventType::Christmas, evening, souls, 3), 0);
    EXPECT_EQ(profile.GetGameEventData(2024).Christmas.CollectedGifts, 10);
    EXPECT_EQ(CountSeasonalItems(profile, GameEventType::Christmas, evening + days(1), souls, 3), 3);
    EXPECT_EQ(profile.GetGameEventData(2024).Christmas.CollectedGifts, 13);
    EXPECT_EQ(profile.GetGameEventData(2024).Halloween.CollectedSouls, 0);
}
