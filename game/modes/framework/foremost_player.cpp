#include "game/modes/framework/foremost_player.h"

#include "game/battle/in_game_manager.h"
#include "game/player/player_controller.h"

namespace Korvane {
namespace {
std::vector<Vec2> GetLivingPlayers()
{
    std::vector<Vec2> places;
    for (const auto& player : InGameManager::Instance().GetAlivePlayers())
        places.push_back(player->Object().Position());
    if (places.empty())
        places.push_back(PlayerController::Instance()->Object().Position());
    return places;
}
}

Vec2 GetForemostPlayerPosition() { return std::ranges::max(GetLivingPlayers(), {}, &Vec2::x); }
Vec2 GetRearmostPlayerPosition() { return std::ranges::min(GetLivingPlayers(), {}, &Vec2::x); }
}
