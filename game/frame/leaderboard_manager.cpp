#include "game/frame/leaderboard_manager.h"

#include "engine/platform/games_service.h"
#include "game/frame/service_settings.h"

using namespace Korvane;

std::string LeaderboardManager::GetLeaderboardId(GameMode mode, Difficulty difficulty)
{
    const std::string name = EnumName(mode) + EnumName(difficulty);    // "BodycountEasy"
    const bool exists = mode >= GameMode::Bodycount && mode <= GameMode::TotallyRandomMess && difficulty >= Difficulty::Easy &&
                        difficulty <= Difficulty::Nightmare;
    const std::string id = exists ? ServiceSettings::Instance().IdOf(name) : "";
    if (id.empty())
        Log::Error("Invalid Leaderboard: " + name);
    return id;
}

void LeaderboardManager::Upload(GameMode mode, Difficulty difficulty, int score)
{
    auto& service = GamesService::Current();
    const std::string id = service.IsSignedIn() ? GetLeaderboardId(mode, difficulty) : "";
    if (!id.empty())
        service.SubmitScore(id, score);
}
