#include "game/frame/leaderboard_manager.h"

#include "engine/core/log.h"
#include "engine/platform/games_service.h"
#include "game/frame/mode_table.h"
#include "game/frame/service_settings.h"

namespace Korvane {
namespace {
bool HasLeaderboard(GameMode mode, Difficulty difficulty)
{
    return HasTrait(mode, ModeTrait::Ranked) && difficulty >= Difficulty::Easy && difficulty <= Difficulty::Nightmare;
}
}

std::string LeaderboardManager::GetLeaderboardId(GameMode mode, Difficulty difficulty)
{
    const std::string name = EnumName(mode) + EnumName(difficulty);    // "BodycountEasy"
    const std::string id = HasLeaderboard(mode, difficulty) ? ServiceSettings::Instance().IdOf(name) : "";
    if (id.empty())
        Log::Error("Invalid Leaderboard: " + name);
    return id;
}

/// Sends the score to the games service. Does nothing if the player isn't signed in, or the mode has no leaderboard for this difficulty.
void LeaderboardManager::Upload(GameMode mode, Difficulty difficulty, int score)
{
    auto& service = GamesService::Current();
    if (!service.IsSignedIn() || !HasLeaderboard(mode, difficulty))
        return;
    const std::string id = GetLeaderboardId(mode, difficulty);
    if (!id.empty())    // empty if services.json says that the service lacks this leaderboard
        service.SubmitScore(id, score);
}
}
