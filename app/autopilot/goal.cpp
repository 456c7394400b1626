// Where he wants to get to. The mode says where the objective lies; whether he is fit for it, he knows himself.

#include "app/autopilot/autopilot.h"
#include "app/autopilot/way.h"
#include "engine/scene/scenes.h"
#include "game/modes/capture/capture_mode.h"
#include "game/modes/framework/objective.h"
#include "game/player/player_controller.h"
#include "game/scenery/resupply_cabinet.h"

using namespace Korvane;

namespace {
constexpr float FitForAttack = 0.7f;    // of his health
constexpr float WayBack = 35;           // units that are worth it to be whole again
constexpr float FriendDistance = 1;     // units that he runs ahead of them
constexpr float OutOfSight = 14;        // units behind them, where no enemy is on the screen
}

/// Where there is nothing to do, he looks behind the doors.
std::optional<Vec2> Autopilot::ChooseGoal() const
{
    auto& mode = *GameModeBase::Instance();
    const auto objective = mode.GetObjective(m_Now.Me);
    if (!objective)
        return Way::FindClosedDoor(m_Now.Me, m_Objective);
    return mode.As<CaptureMode>() ? KeepTheLine(objective->xy()) : objective->xy();
}

/// Nobody takes a flag alone: he goes as far as his friends have come. Who is hurt goes back to a cabinet, or lets them go
/// first; who has no rounds left waits at one. To buy something he steps back until he sees no enemy.
Vec2 Autopilot::KeepTheLine(Vec2 flag) const
{
    const bool isHurt = m_Now.Health < FitForAttack;
    if (isHurt || IsOutOfRounds()) {
        auto cabinets = Scenes::FindAll<ResupplyCabinet>();
        std::erase_if(cabinets, [this](const auto& cabinet) { return !cabinet->IsReady() && !(IsOutOfRounds() && cabinet->m_IsHeld); });
        const auto cabinet = NearestPlace(m_Now.Me, cabinets);
        if (cabinet && (IsOutOfRounds() || std::abs(cabinet->x - m_Now.Me.x) < WayBack))
            return cabinet->xy();
    }
    float front = CaptureMode::Instance().m_AllySpawnPoint->Position().x;
    for (const auto& friendly : Sight::FindUnits(UnitTeam::Ally)) {
        if (friendly->m_Flight == Flight::None && !friendly->As<PlayerController>())
            front = std::max(front, friendly->Object().Position().x);
    }
    return {std::min(flag.x, front + (m_CanBuy ? -OutOfSight : isHurt ? -FriendDistance : FriendDistance)), 0};
}
