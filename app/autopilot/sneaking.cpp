#include "app/autopilot/autopilot.h"
#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/drawing/camera.h"
#include "game/frame/language_manager.h"
#include "game/modes/stealth/stealth_mode_base.h"

using namespace Korvane;

namespace {
constexpr float SightRange = 15.2f;                             // units: a little more than that of guards and cameras
constexpr float Step = 0.3f;                                    // units that he looks ahead
constexpr float HidingWay = 4, RetreatWay = 4;                  // units
constexpr float StalkingDistance = 4, ArmsLength = 0.7f;        // to somebody's back
constexpr float QuickestNotice = 0.1f, SlowestNotice = 0.4f;    // seconds until it strikes him that he is being looked at

// What he knows of guards: who walks stands for a while at each end of his way, and comes back.
constexpr float PatrolSpeed = 1.5f, Apart = 0.8f;               // units a second; between two of them
constexpr double StandSeconds = 10, LongestWalk = 4;
constexpr double TrustSeconds = 7, NeverTurnsSeconds = 15;      // in the back of one who walks, and of one who always stands
constexpr double Blink = 0.5, GlancePause = 2, Remembered = 30; // seconds

constexpr double Patience = 30;                                 // seconds
constexpr double HurrySeconds = 4;                              // past somebody who never looks away
}

bool Autopilot::IsWatched(float x) const
{
    return std::ranges::any_of(m_Now.Watchers, [x](const auto& watcher) {
        return watcher.Faces(x) && std::abs(watcher.Place.x - x) < SightRange + Step;
    });
}

/// Whoever leaves the picture is remembered, and thought to walk on as he did.
void Autopilot::WatchTheGuards()
{
    const double now = Time::RealNow();
    const float step = PatrolSpeed * static_cast<float>(now - std::exchange(m_WatchesAt, now));
    for (const auto& watcher : m_Now.Watchers) {
        const auto way = [&](const Guard& guard) { return Distance(guard.Who.Place, watcher.Place); };
        const auto known = std::ranges::min_element(m_Guards, {}, way);
        if (known == m_Guards.end() || way(*known) > Apart + PatrolSpeed * static_cast<float>(now - known->SeenAt)) {
            m_Guards.push_back({watcher, now, now, now});
            continue;
        }
        constexpr float standing = 0.02f;    // units
        known->Walks = now < known->SeenAt + Blink && way(*known) > standing;
        if (known->Walks || known->Who.FacesLeft != watcher.FacesLeft) {
            known->IsPatrol = true;
            known->Since = known->Walks ? now : std::max(known->SeenAt, std::min(known->Since + StandSeconds, now));
        }
        known->Who = watcher;
        known->SeenAt = known->InPlaceAt = now;
    }
    std::erase_if(m_Guards, [&, view = Camera::Main()->View()](Guard& guard) {
        if (now > guard.SeenAt && guard.Walks && now < guard.SeenAt + LongestWalk)
            guard.Who.Place.x += guard.Who.FacesLeft ? -step : step;
        if (!view.Contains(guard.Who.Place + Vec2{0, 1}))
            guard.InPlaceAt = now;
        const bool hasLeft = now > guard.InPlaceAt + Blink;
        if (hasLeft && guard.Who.Faces(m_Now.Me.x)) {
            guard.Who.FacesLeft = !guard.Who.FacesLeft;
            guard.Since = now;
            guard.IsPatrol = true;
        }
        const bool isVictim = hasLeft && std::abs(guard.Who.Place.x - m_Now.Me.x) < StalkingDistance;
        return isVictim || now > guard.SeenAt + Remembered;
    });
}

/// The nearest one who looks there, or may soon.
const Autopilot::Guard* Autopilot::FindThreat(float x, const Sight::Person* except) const
{
    const double now = Time::RealNow();
    const auto isTrusted = [=](const Guard& guard) {
        if (guard.Who.Faces(x))
            return now > std::max(guard.Since + StandSeconds, guard.SeenAt + GlancePause);    // he has turned away by now
        return guard.IsPatrol ? now < guard.Since + TrustSeconds : guard.SeenAt > guard.Since + NeverTurnsSeconds;
    };
    const Guard* threat = nullptr;
    float nearest = SightRange;
    for (const auto& guard : m_Guards) {
        const float distance = std::abs(guard.Who.Place.x - x);
        const bool isExcepted = except && Distance(guard.Who.Place, except->Place) < Apart;
        if (distance < nearest && !isExcepted && !isTrusted(guard)) {
            nearest = distance;
            threat = &guard;
        }
    }
    return threat;
}

bool Autopilot::Sneak()
{
    const auto* mission = GameModeBase::Instance()->As<StealthModeBase>();
    if (!mission || mission->m_StealthStatus == StealthStatus::Loud || !m_Now.Enemies.empty())
        return false;
    const double now = Time::RealNow();
    WatchTheGuards();
    if (std::abs(m_Now.Me.x - m_HidingPlace) > HidingWay)
        m_HidesSince = now;    // who only looks out and hides again isn't patient for ever
    if (m_Now.IsHidden) {
        m_HidingPlace = m_Now.Me.x;
        const bool isImpatient = now > m_HidesSince + Patience;
        if (isImpatient)
            m_HurriesUntil = now + HurrySeconds;
        if (isImpatient || !FindThreat(m_Now.Me.x))
            m_Hands.Tap(Key::X);
        return true;
    }
    if (now < m_HurriesUntil || !m_Objective)
        return false;
    const Vec2 seen = std::exchange(m_Now.Me, m_Seen.back().What.Me);    // his own steps he feels
    const bool isBusy = KeepOutOfSight();
    if (!isBusy)
        m_Now.Me = seen;
    return isBusy;
}

bool Autopilot::KeepOutOfSight()
{
    const double now = Time::RealNow();
    if (!IsWatched(m_Now.Me.x)) {
        m_NoticesAt = now + Random::Float(QuickestNotice, SlowestNotice);
    } else if (now >= m_NoticesAt) {
        Evade();
        return true;
    }
    m_Now.CanSprint = false;    // he looks where he goes
    if (const auto* victim = FindBack(); victim && !FindThreat(victim->Place.x, victim)) {
        m_Hands.Tap(Key::V);
        WalkTo(victim->Place.x - std::copysign(ArmsLength, victim->Place.x - m_Now.Me.x), ArmsLength / 2);
        return true;
    }
    const float way = m_Level.FirstStep(m_Now.Me, *m_Objective).x - m_Now.Me.x;
    const auto* threat = std::abs(way) > Step ? FindThreat(m_Now.Me.x + std::copysign(Step, way)) : nullptr;
    if (!threat)
        m_WaitsSince = 0;
    else if (m_WaitsSince == 0)
        m_WaitsSince = now;
    if (!threat || now > m_WaitsSince + Patience)
        return false;
    if (std::abs(threat->Who.Place.x - m_Now.Me.x) < SightRange - Step) {
        Evade();
    } else if (now > threat->SeenAt + Blink && now > m_GlancesAt) {
        m_GlancesAt = now + GlancePause;
        WalkTo(threat->Who.Place.x);    // a step shows him more
    }
    return true;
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

/// Somebody looks at him, or may soon: into the next hiding place, or away from there.
void Autopilot::Evade()
{
    const auto distance = [this](Vec2 place) { return std::abs(place.x - m_Now.Me.x); };
    const auto* threat = FindThreat(m_Now.Me.x);
    const float way = threat ? SightRange - distance(threat->Who.Place) : 0;
    const auto hidingPlace = std::ranges::min_element(m_Now.HidingPlaces, {}, distance);
    if (m_Now.Use == LanguageManager::Data().game.Hide)
        m_Hands.Tap(Key::E);
    else if (hidingPlace != m_Now.HidingPlaces.end() && distance(*hidingPlace) < std::clamp(way, HidingWay / 2, HidingWay))
        Travel(hidingPlace->x);
    else if (threat)
        Travel(m_Now.Me.x + (threat->Who.Place.x < m_Now.Me.x ? RetreatWay : -RetreatWay));
}
