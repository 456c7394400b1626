#pragma once

#include "engine/core/event.h"
#include "engine/scene/routine.h"
#include "game/frame/game_result_data.h"
#include "game/kinds/difficulty.h"
#include "game/kinds/game_length.h"
#include "game/kinds/game_mode.h"
#include "game/kinds/perk_type.h"

#include <chrono>

namespace Korvane {
/// What menus and matches share while the program runs. None of it is saved.
struct GlobalData {
    // The next match, or the running one.
    inline static Korvane::GameMode GameMode{};
    inline static Korvane::Difficulty Difficulty = Korvane::Difficulty::Easy;
    inline static Korvane::GameLength GameLength = Korvane::GameLength::Standard;
    inline static Korvane::GameSpawnSpeed GameSpawnSpeed = Korvane::GameSpawnSpeed::Normal;
    /// Chosen for the match; none before the profile is ready.
    inline static std::optional<PerkType> ActivePerk;
    /// The perk in use, or the one that was chosen last.
    static PerkType GetCurrentPerkType();
    /// Of the match that has just ended, until the result scene takes it.
    inline static std::optional<Korvane::GameResultData> GameResultData;
    /// A mode that isn't played anywhere is an error.
    static std::string GetSceneNameByGameMode(Korvane::GameMode mode);

    /// Matches of this run that were really played. They raise the rewards of the next ones.
    inline static int GenuineGamePlay = 0;
    /// 0.05 is 5 %.
    static float GetRewardBoost();
    /// A match begins with every ability that can be bought.
    inline static bool ShouldUnlockFullyPreparedAchievement = false;

    // The date as a web service tells it, since players change their clocks. It decides on seasonal events, rewards and codes.
    // Where no service answers, the machine's own date serves.
    inline static std::chrono::local_seconds WorldDateTime{};
    static bool WorldDateLoaded();
    static Event<>& OnWorldDateLoaded();
    static void LoadWorldDateTime();
    /// Ends when the service has answered, or hasn't.
    static Routine CoLoadWorldTime();
    /// "2021-12-24T13:45:30.123456+09:00" is a quarter to two. None without a date and a time.
    static std::optional<std::chrono::local_seconds> ParseWorldTimeData(const std::string& datetime);
    static int WorldYear();
    static bool IsChristmas();
    static bool IsHalloween();
};
}
