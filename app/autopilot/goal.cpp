// Chooses where the player wants to go. The mode knows the objective, but the autopilot decides whether the player is fit for it.

#include "app/autopilot/autopilot.h"
#include "app/autopilot/way.h"
#include "engine/core/time.h"
#include "game/modes/capture/capture_mode.h"
#include "game/modes/defense/wave_mode_base.h"
#include "game/modes/framework/objective.h"
#include "game/scenery/resupply_cabinet.h"

namespace Korvane {
namespace {
constexpr float FitHealth = 0.7f;          // share of the maximum that the player needs for an attack
constexpr float MaxWayToCabinet = 35;      // units; only without any ammo, the player goes to cabinets that are farther away
constexpr float AllyDistance = 1;          // units that the player goes ahead of the foremost ally, or stays behind when hurt
constexpr float OutOfViewDistance = 14;    // units behind the foremost ally, where no enemy is on the screen
constexpr double RushDelay = 180;          // seconds without progress until the player runs to the flag alone
}

/// Returns the player's goal, or null if there is nothing to do but wait.
std::optional<Vec2> Autopilot::ChooseGoal()
{
    auto& mode = *GameModeBase::Instance();
    const auto objective = mode.GetObjective(m_Sight.PlayerPosition);
    m_IsRushing = false;    // the player only rushes in battles for flags
    if (mode.As<WaveModeBase>() && HasTimeForErrands()) {
        if (const auto cabinet = FindNeededCabinet())
            return cabinet;
    }
    if (!objective)
        return m_Level.FindWayToClosedDoor(m_Sight.PlayerPosition, m_Goal);    // enemies may be behind it
    return mode.As<CaptureMode>() ? ChoosePositionAtFront(*objective) : *objective;
}

/// Returns the nearest known cabinet that the player can use, or null if the player doesn't need one or it is too far away. Without any
/// ammo no way is too far, and the player also waits at a cabinet until it is ready.
std::optional<Vec2> Autopilot::FindNeededCabinet() const
{
    if (m_Sight.Health >= FitHealth && !IsOutOfAmmo())
        return std::nullopt;
    std::vector<Ref<SceneObject>> cabinets;
    for (const auto& cabinet : m_Level.Find<ResupplyCabinet>()) {
        const bool isReady = cabinet.UsableAt <= Time::RealNow();
        const bool willBeReady = std::isfinite(cabinet.UsableAt);    // false until the players have captured its place
        const bool isWorthWaiting = IsOutOfAmmo() && willBeReady;
        if ((isReady || isWorthWaiting) && Way::HasNoGateBetween(m_Sight.PlayerPosition, cabinet.Object->Position()))
            cabinets.push_back(cabinet.Object);
    }
    const auto nearest = FindNearestPosition(m_Sight.PlayerPosition, cabinets);
    const bool isWorthWay = nearest && (IsOutOfAmmo() || DistanceTo(nearest->x) < MaxWayToCabinet);
    return isWorthWay ? nearest : std::nullopt;
}

/// Returns where the player should be in a battle for flags: usually beside the foremost ally, because flags are hard to capture alone.
/// `flag` is the next flag to capture. The enemies and their flags are on the right.
Vec2 Autopilot::ChoosePositionAtFront(Vec2 flag)
{
    UpdateFlag(flag);
    if (const auto cabinet = FindNeededCabinet())
        return *cabinet;
    UpdateFront();
    const bool isHurt = m_Sight.Health < FitHealth;
    const bool isAdvanceStuck = Time::RealNow() > m_FlagSince + RushDelay;    // this flag has been the next one for long
    m_IsRushing = isAdvanceStuck && !isHurt;
    if (m_IsRushing)
        return flag;
    if (m_CanBuyOnPanel) {
        // The player only buys while no enemy is in view, so first goes back to a place where none is.
        const Vec2 placeWithoutEnemies{m_FrontX - OutOfViewDistance, 0};
        return m_Sight.Enemies.empty() ? m_Sight.PlayerPosition : placeWithoutEnemies;
    }
    if (!isHurt && HasSeenNoEnemyForLong())
        return flag;
    const float besideAlly = isHurt ? m_FrontX - AllyDistance : m_FrontX + AllyDistance;    // a hurt player lets the allies go first
    return {std::min(flag.x, besideAlly), 0};
}

/// Restarts `m_FlagSince` when another flag is the next one.
void Autopilot::UpdateFlag(Vec2 flag)
{
    if (m_FlagX == flag.x)
        return;
    m_FlagX = flag.x;
    m_FlagSince = Time::RealNow();
}

/// Updates `m_FrontX`, the position of the foremost ally. While this position is out of view, assumes that the ally is still there.
void Autopilot::UpdateFront()
{
    const float spawnX = CaptureMode::Instance().m_AllySpawnPoint->Position().x;
    const bool isFrontInView = m_Sight.View.Contains({m_FrontX, m_Sight.PlayerPosition.y});
    const bool isMatchStart = m_FrontX < spawnX;    // `m_FrontX` is still 0
    // The foremost ally may have died. So while its place is in view, the search begins at the spawn point again.
    if (isFrontInView || isMatchStart)
        m_FrontX = spawnX;
    for (const Vec2 ally : m_Sight.Allies)
        m_FrontX = std::max(m_FrontX, ally.x);
}
}
