// Where he wants to get to. The mode says where the objective lies; whether he is fit for it, he knows himself.

#include "app/autopilot/autopilot.h"
#include "app/autopilot/way.h"
#include "engine/core/time.h"
#include "game/modes/capture/capture_mode.h"
#include "game/modes/defense/wave_mode_base.h"
#include "game/modes/framework/objective.h"
#include "game/scenery/resupply_cabinet.h"

namespace Korvane {
namespace {
constexpr float FitForAttack = 0.7f;      // of his health
constexpr float WayBack = 35;             // units that are worth it to be whole again
constexpr float FriendDistance = 1;       // units that he runs ahead of them
constexpr double LongBeforeFlag = 180;    // seconds
constexpr float OutOfSight = 14;          // units behind them, where no enemy is on the screen
}

/// Where there is nothing to do, he looks behind the doors.
std::optional<Vec2> Autopilot::ChooseGoal()
{
    auto& mode = *GameModeBase::Instance();
    const auto objective = mode.GetObjective(m_Now.Me);
    m_Rushes = false;
    if (mode.As<WaveModeBase>() && HasTimeForErrands()) {
        if (const auto cabinet = FindCabinet())
            return cabinet;
    }
    if (!objective)
        return m_Level.FindClosedDoor(m_Now.Me, m_Objective);
    return mode.As<CaptureMode>() ? KeepTheLine(*objective) : *objective;
}

/// When he needs one: the nearest that he knows to serve him. To be whole again he goes so far, for rounds he goes anywhere.
std::optional<Vec2> Autopilot::FindCabinet() const
{
    if (m_Now.Health >= FitForAttack && !IsOutOfRounds())
        return std::nullopt;
    std::vector<Ref<SceneObject>> cabinets;
    for (const auto& cabinet : m_Level.Find<ResupplyCabinet>()) {
        const bool serves = cabinet.ServesFrom <= Time::RealNow() || (IsOutOfRounds() && std::isfinite(cabinet.ServesFrom));
        if (serves && Way::IsWithinGates(m_Now.Me, cabinet.What->Position()))
            cabinets.push_back(cabinet.What);
    }
    const auto nearest = NearestPlace(m_Now.Me, cabinets);
    const bool isWorthIt = nearest && (IsOutOfRounds() || std::abs(nearest->x - m_Now.Me.x) < WayBack);
    return isWorthIt ? nearest : std::nullopt;
}

/// Nobody takes a flag alone: he goes as far as his friends have come, unless no enemy shows himself or it takes too long. Who
/// is hurt goes back to a cabinet, or lets them go first; who has no rounds left waits at one. To buy something he steps back
/// until he sees no enemy.
Vec2 Autopilot::KeepTheLine(Vec2 flag)
{
    const bool isHurt = m_Now.Health < FitForAttack;
    const bool isImpatient = LosesPatience(flag);
    if (const auto cabinet = FindCabinet())
        return *cabinet;
    const float front = FindFront();
    if (isImpatient && !isHurt) {
        m_Rushes = true;
        return flag;
    }
    if (m_CanBuy)
        return m_Now.Enemies.empty() ? m_Now.Me : Vec2{front - OutOfSight, 0};
    if (!isHurt && IsLongCalm())
        return flag;
    return {std::min(flag.x, front + (isHurt ? -FriendDistance : FriendDistance)), 0};
}

/// The front has stood still for long: somebody must run ahead.
bool Autopilot::LosesPatience(Vec2 flag)
{
    if (std::exchange(m_Flag, flag.x) != flag.x)
        m_FlagSince = Time::RealNow();
    return Time::RealNow() > m_FlagSince + LongBeforeFlag;
}

/// Where he saw the foremost of his friends. Finding nobody there, he goes back to where they come from.
float Autopilot::FindFront()
{
    const float start = CaptureMode::Instance().m_AllySpawnPoint->Position().x;
    if (m_Front < start || m_Now.View.Contains({m_Front, m_Now.Me.y}))
        m_Front = start;
    for (const Vec2 friendly : m_Now.Friends)
        m_Front = std::max(m_Front, friendly.x);
    return m_Front;
}
}
