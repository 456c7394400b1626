#include "game/modes/framework/foremost_player.h"

#include "game/battle/in_game_manager.h"
#include "game/player/player_controller.h"

namespace Korvane {
namespace {
/// Returns the positions of all living players in the level. If there are none, returns the position of the local player, so it is never
/// empty.
std::vector<Vec2> GetLivingPlayerPositions()
{
    std::vector<Vec2> positions;
    for (const auto& player : InGameManager::Instance().GetAlivePlayers()) {
        const Vec2 position = player->Object().Position();
        if (InGameManager::IsInLevel(position))
            positions.push_back(position);
    }
    if (positions.empty())
        positions.push_back(PlayerController::Instance()->Object().Position());
    return positions;
}
}

Vec2 GetForemostPlayerPosition() { return std::ranges::max(GetLivingPlayerPositions(), {}, &Vec2::x); }
Vec2 GetRearmostPlayerPosition() { return std::ranges::min(GetLivingPlayerPositions(), {}, &Vec2::x); }
}
