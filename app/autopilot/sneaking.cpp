#include "app/autopilot/autopilot.h"
#include "app/autopilot/way.h"
#include "engine/core/random.h"
#include "engine/core/time.h"
#include "game/frame/language_manager.h"
#include "game/modes/stealth/stealth_mode_base.h"

using namespace Korvane;

namespace {
constexpr float SightRange = 15.5f;                             // of guards and cameras
constexpr float Step = 0.8f;                                    // units that he looks ahead
constexpr float HidingWay = 4, RetreatWay = 4;                  // units
constexpr float StalkingDistance = 4, ArmsLength = 0.7f;        // to somebody's back
constexpr float QuickestNotice = 0.1f, SlowestNotice = 0.8f;    // seconds until it strikes him that he is being looked at
constexpr float ShortestLook = 1, LongestLook = 6;              // seconds at a hiding place, and after a fright
constexpr double Patience = 20;                                 // seconds
constexpr double HurrySeconds = 4;                              // past somebody who never looks away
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
    const double now = Time::RealNow();
    if (std::abs(m_Now.Me.x - m_HidingPlace) > HidingWay)
        m_HidesSince = now;    // who only looks out and hides again isn't patient for ever
    if (m_Now.IsHidden) {
        m_HidingPlace = m_Now.Me.x;
        const bool isImpatient = now > m_HidesSince + Patience;
        if (isImpatient)
            m_HurriesUntil = now + HurrySeconds;
        if (isImpatient || (now >= m_LooksRoundUntil && !IsWatched(m_Now.Me.x)))
            m_Hands.Tap(Key::X);
        return true;
    }
    if (now < m_HurriesUntil || !m_Objective)
        return false;
    if (!IsWatched(m_Now.Me.x)) {
        m_NoticesAt = now + Random::Float(QuickestNotice, SlowestNotice);
    } else if (now >= m_NoticesAt) {
        m_LooksRoundUntil = now + Random::Float(ShortestLook, LongestLook);
        Evade();
        return true;
    }
    m_Now.CanSprint = false;    // he looks where he goes
    if (const auto* victim = FindBack()) {
        m_Now.Me = m_Seen.back().What.Me;    // his own steps he feels
        m_Hands.Tap(Key::V);
        WalkTo(victim->Place.x - std::copysign(ArmsLength, victim->Place.x - m_Now.Me.x), ArmsLength / 2);
        return true;
    }
    const bool canHide = m_Now.Use == LanguageManager::Data().game.Hide;
    if (!std::exchange(m_CouldHide, canHide) && canHide)
        m_LooksRoundUntil = now + Random::Float(ShortestLook, LongestLook);
    if (now < m_LooksRoundUntil)
        return true;
    const float way = m_Level.FirstStep(m_Now.Me, *m_Objective).x - m_Now.Me.x;
    const bool waits = std::abs(way) > Step && IsWatched(m_Now.Me.x + std::copysign(Step, way));
    if (!waits)
        m_WaitsSince = 0;
    else if (m_WaitsSince == 0)
        m_WaitsSince = now;
    return waits && now < m_WaitsSince + Patience;
}

/// A guard close by who looks the other way.
const Sight::Person* Autopilot::FindBack() const
{
    const auto isVictim = [this](const auto& watcher) {
        const Vec2 way = watcher.Place - m_Now.Me;
        return !watcher.Faces(m_Now.Me.x) && std::abs(way.x) < StalkingDistance && std::abs(way.y) < 1;    // cameras hang above him
    };
    const auto found = std::ranges::find_if(m_Now.Watchers, isVictim);
    return found == m_Now.Watchers.end() ? nullptr : &*found;
}

/// Somebody looks at him: into the next hiding place, or away from there.
void Autopilot::Evade()
{
    const auto distance = [this](Vec2 place) { return std::abs(place.x - m_Now.Me.x); };
    float danger = SightRange;
    float away = 0;
    for (const auto& watcher : m_Now.Watchers) {
        if (watcher.Faces(m_Now.Me.x) && distance(watcher.Place) < danger) {
            danger = distance(watcher.Place);
            away = watcher.FacesLeft ? -1.0f : 1.0f;
        }
    }
    const auto hidingPlace = std::ranges::min_element(m_Now.HidingPlaces, {}, distance);
    if (m_Now.Use == LanguageManager::Data().game.Hide)
        m_Hands.Tap(Key::E);
    else if (hidingPlace == m_Now.HidingPlaces.end() || distance(*hidingPlace) > HidingWay)
        Travel(m_Now.Me.x + RetreatWay * away);
    else
        Travel(hidingPlace->x);
}
