#include "app/autopilot/autopilot.h"
#include "app/autopilot/way.h"
#include "engine/core/time.h"
#include "game/frame/language_manager.h"
#include "game/modes/stealth/stealth_mode_base.h"

using namespace Korvane;

namespace {
constexpr float SightRange = 15.5f;    // of guards and cameras
constexpr float Step = 0.8f;           // units that he looks ahead
constexpr float BackOffFrom = 12.5f;   // a guard so far away is soon out of sight
constexpr float HidingReach = 0.6f, HidingWay = 5;
constexpr double Patience = 20;        // seconds
constexpr double HurrySeconds = 4;     // past somebody who never looks away
}

bool Autopilot::IsWatched(float x) const
{
    return std::ranges::any_of(m_Now.Watchers, [x](const auto& watcher) { return watcher.Faces(x) && std::abs(watcher.Place.x - x) < SightRange; });
}

bool Autopilot::Sneak()
{
    const auto* mission = GameModeBase::Instance()->As<StealthModeBase>();
    if (!mission || mission->m_StealthStatus == StealthStatus::Loud || !m_Now.Enemies.empty())
        return false;
    if (!m_Now.IsHidden)
        m_HidesSince = Time::RealNow();
    if (m_Now.IsHidden) {
        const bool isImpatient = Time::RealNow() > m_HidesSince + Patience;
        if (isImpatient)
            m_HurriesUntil = Time::RealNow() + HurrySeconds;
        if (isImpatient || !IsWatched(m_Now.Me.x))
            m_Hands.Tap(Key::X);
        return true;
    }
    if (Time::RealNow() < m_HurriesUntil)
        return false;
    if (m_Now.CanTakeDown) {
        m_Hands.Tap(Key::V);
        return true;
    }
    if (!m_Objective)
        return false;
    const float way = Way::FirstStep(m_Now.Me, *m_Objective).x - m_Now.Me.x;
    const float ahead = way < 0 ? -1.0f : 1.0f;
    if (IsWatched(m_Now.Me.x)) {
        Evade(ahead);
        return true;
    }
    const bool waits = std::abs(way) > Step && IsWatched(m_Now.Me.x + Step * ahead);
    if (!waits)
        m_WaitsSince = 0;
    else if (m_WaitsSince == 0)
        m_WaitsSince = Time::RealNow();
    return waits && Time::RealNow() < m_WaitsSince + Patience;
}

/// Somebody looks at him: into the next hiding place, or back to where nobody does.
void Autopilot::Evade(float ahead)
{
    float nearest = SightRange;
    for (const auto& watcher : m_Now.Watchers) {
        if (watcher.Faces(m_Now.Me.x))
            nearest = std::min(nearest, std::abs(watcher.Place.x - m_Now.Me.x));
    }
    const Vec2* hidingPlace = nullptr;
    for (const auto& place : m_Now.HidingPlaces) {
        if (std::abs(place.x - m_Now.Me.x) < (hidingPlace ? std::abs(hidingPlace->x - m_Now.Me.x) : HidingWay))
            hidingPlace = &place;
    }
    if (hidingPlace && std::abs(hidingPlace->x - m_Now.Me.x) < HidingReach && m_Now.Use == LanguageManager::Data().game.Hide)
        m_Hands.Tap(Key::E);
    else if (nearest > BackOffFrom || !hidingPlace)
        WalkTo(m_Now.Me.x - 3 * ahead);
    else
        WalkTo(hidingPlace->x, HidingReach / 2);
}
