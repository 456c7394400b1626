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
/// Values that menus and matches share while the program runs. None of them is saved.
struct GlobalData {
    // The settings of the next match, or of the running one.
    inline static Korvane::GameMode GameMode{};
    inline static Korvane::Difficulty Difficulty = Korvane::Difficulty::Easy;
    inline static Korvane::GameLength GameLength = Korvane::GameLength::Standard;
    inline static Korvane::GameSpawnSpeed GameSpawnSpeed = Korvane::GameSpawnSpeed::Normal;
    /// The perk that the player uses; nullopt until the profile is loaded.
    inline static std::optional<PerkType> ActivePerk;
    /// Returns `ActivePerk`, or if it isn't set yet, the perk that the player has chosen last.
    static PerkType GetCurrentPerkType();
    /// The result of the match that has just ended. The result scene resets it to nullopt.
    inline static std::optional<Korvane::GameResultData> GameResultData;
    /// Returns the name of the mode's scene. Throws an `Error` for `GameMode::None` and unknown values.
    static std::string GetSceneNameByGameMode(Korvane::GameMode mode);

    /// Number of matches in this run of the program that raise the rewards of the next ones. Tutorials don't count, nor matches
    /// that were lost with only a few kills.
    inline static int GenuineGamePlay = 0;
    /// Returns the share by which the rewards of the next match are raised; 0.05 is 5 %.
    static float GetRewardBoost();
    /// Whether the player has bought all abilities for the next match.
    inline static bool ShouldUnlockFullyPreparedAchievement = false;

    // The date for seasonal events, rewards and promotion codes. It comes from a web service, since players can change the clock
    // of their machine. If the service doesn't answer, the machine's date is used. Only `LoadWorldDateTime` and `CoLoadWorldTime` set
    // `WorldDateTime`: it doesn't advance with the clock.
    inline static std::chrono::local_seconds WorldDateTime{};
    static bool WorldDateLoaded();
    static Event<>& OnWorldDateLoaded();
    static void LoadWorldDateTime();
    /// Sets `WorldDateTime`, and then ends. If the service doesn't answer, uses the machine's date.
    static Routine CoLoadWorldTime();
    /// Reads a text like "2021-12-24T13:45:30.123456+09:00". Returns the local time in it, here 13:45:30, and ignores the rest.
    /// Returns nullopt if the text doesn't contain a date and a time.
    static std::optional<std::chrono::local_seconds> ParseWorldTimeData(const std::string& datetime);
    static int WorldYear();
    // Whether the seasonal event is on. It begins some days before the holiday.
    static bool IsChristmas();
    static bool IsHalloween();
};
}
