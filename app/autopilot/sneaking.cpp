#include "app/autopilot/autopilot.h"
#include "app/autopilot/way.h"
#include "engine/core/random.h"
#include "engine/core/time.h"
#include "game/frame/language_manager.h"
#include "game/modes/stealth/stealth_mode_base.h"

namespace Korvane {
namespace {
// Units.
constexpr float SightRange = 15.2f;    // a little more than that of guards and cameras
constexpr float WatchDistance = 14;    // from there he is soon away, should a back turn round
constexpr float Margin = 0.6f;         // that he steps back farther than he must
constexpr float Step = 0.3f;           // that he looks ahead
constexpr float HidingWay = 4, WaitingWay = 9, RetreatWay = 4;
constexpr float StalkingDistance = 4, LongestStalk = 10, ArmsLength = 0.7f;    // to somebody's back
constexpr float Apart = 0.8f;                                                  // two guards
constexpr float RunSpeed = 4, PatrolSpeed = 1.5f;                              // a second

constexpr float QuickestNotice = 0.1f, SlowestNotice = 0.4f;    // seconds until it strikes him that he is being looked at

// What he knows of guards: who walks stands for a while at each end of his way, and comes back. Seconds.
constexpr double StandSeconds = 10, LongestWalk = 4;
constexpr double StrikeSeconds = 9.5, PassingSeconds = 7;    // in the back of one who walks
constexpr double NeverTurnsSeconds = 11;                     // who has stood for so long always does
constexpr double Blink = 0.5, GlancePause = 3, Remembered = 30;

constexpr double Patience = 45;
constexpr double HurrySeconds = 4;    // past somebody who never looks away
}

/// Whoever leaves the picture is remembered, and thought to walk on as he did.
void Autopilot::WatchTheGuards()
{
    const double now = Time::RealNow();
    const float step = PatrolSpeed * static_cast<float>(now - std::exchange(m_WatchesAt, now));
    for (const auto& watcher : m_Now.Watchers) {
        const auto way = [&](const Guard& guard) {
            const bool isAnother = guard.SeenAt == now;    // who has just been recognised
            return isAnother ? std::numeric_limits<float>::infinity() : Distance(guard.Who.Place, watcher.Place);
        };
        const auto known = std::ranges::min_element(m_Guards, {}, way);
        if (known == m_Guards.end() || way(*known) > Apart + PatrolSpeed * static_cast<float>(now - known->SeenAt)) {
            m_Guards.push_back({watcher, now, now, now});
            continue;
        }
        constexpr float standing = 0.02f;    // units
        const bool hasMoved = way(*known) > standing;
        known->Walks = now < known->SeenAt + Blink && hasMoved;
        if (hasMoved || known->Who.FacesLeft != watcher.FacesLeft) {
            known->IsPatrol = true;
            known->Since = known->Walks ? now : std::max(known->SeenAt, std::min(known->Since + StandSeconds, now));
        }
        known->Who = watcher;
        known->SeenAt = known->InPlaceAt = now;
    }
    const auto maySeeHim = [this](const Guard& guard) {
        return guard.Who.Faces(m_Now.Me.x) && std::abs(guard.Who.Place.x - m_Now.Me.x) < SightRange + StalkingDistance;
    };
    if (m_Now.IsVisible && std::ranges::none_of(m_Guards, maySeeHim)) {    // it is somebody beyond the picture
        const float way = std::copysign(SightRange - Step, m_Now.Me.x - m_Now.View.Center().x);
        m_Guards.push_back({{m_Now.Me + Vec2{way, 0}, way > 0}, now, now, now});
    }
    std::erase_if(m_Guards, [&](Guard& guard) {
        if (now > guard.SeenAt && guard.Walks && now < guard.SeenAt + LongestWalk)
            guard.Who.Place.x += guard.Who.FacesLeft ? -step : step;
        if (!m_Now.View.Contains(guard.Who.Place + Vec2{0, 1}))
            guard.InPlaceAt = now;
        return now > guard.InPlaceAt + Blink || now > guard.SeenAt + Remembered;
    });
}

/// Whether he doesn't look there, and won't for a while.
bool Autopilot::IsTrusted(const Guard& guard, float x)
{
    const double now = Time::RealNow();
    if (guard.Who.Faces(x))    // he may have turned away by now
        return now > std::max(guard.SeenAt + GlancePause, guard.IsPatrol ? guard.Since + StandSeconds : 0);
    return guard.IsPatrol ? now < guard.Since + PassingSeconds : guard.SeenAt > guard.Since + NeverTurnsSeconds;
}

/// The nearest one who looks there, or may soon. While he strikes one, only the eyes of the others count.
const Autopilot::Guard* Autopilot::FindThreat(float x, const Guard* victim) const
{
    const Guard* threat = nullptr;
    float nearest = SightRange + Margin;
    for (const auto& guard : m_Guards) {
        const float distance = std::abs(guard.Who.Place.x - x);
        const bool faces = guard.Who.Faces(x);
        const float range = faces ? SightRange + (m_StepsBack ? Margin : 0) : victim ? 0 : WatchDistance;
        if (distance < std::min(nearest, range) && &guard != victim && !IsTrusted(guard, x) &&
            Way::IsOpen({x, guard.Who.Place.y}, guard.Who.Place)) {
            nearest = distance;
            threat = &guard;
        }
    }
    return threat;
}

bool Autopilot::Sneak()
{
    if (!GameModeBase::Instance()->As<StealthModeBase>() || m_Now.IsAlarm || !m_Now.Enemies.empty())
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
        if (isImpatient || !FindThreat(m_Now.Me.x) || FindVictim())
            m_Hands.Tap(Key::X);
        return true;
    }
    if (!m_Objective)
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
    const bool hurries = now < m_HurriesUntil;
    const auto* observer = FindThreat(m_Now.Me.x);
    const bool isWatched = observer && observer->Who.Faces(m_Now.Me.x);
    if (!isWatched && !m_Now.IsVisible) {
        m_NoticesAt = now + Random::Float(QuickestNotice, SlowestNotice);
    } else if (now >= m_NoticesAt && !hurries) {
        Evade(HidingWay);
        return true;
    }
    if (const auto* victim = FindVictim()) {
        m_Hands.Tap(Key::V);
        Travel(victim->Who.Place.x, ArmsLength);
        return true;
    }
    if (hurries)
        return false;
    m_Now.CanSprint = false;    // he looks where he goes
    const Vec2 goal = m_Level.FirstStep(m_Now.Me, *m_Objective);
    const float way = goal.x - m_Now.Me.x;
    const auto exit = std::abs(way) < DoorReach && goal != *m_Objective ? m_Level.FindExit(goal) : std::nullopt;
    const auto* threat = FindThreat(exit ? exit->x : m_Now.Me.x + std::copysign(std::min(Step, std::abs(way)), way));
    if (!threat)
        m_WaitsSince = 0;
    else if (m_WaitsSince == 0)
        m_WaitsSince = now;
    if (!threat || now > m_WaitsSince + Patience)
        return false;
    m_StepsBack = isWatched;
    if (m_StepsBack || threat->IsPatrol)
        Evade(WaitingWay);
    else if ((m_Now.View.Center().x > m_Now.Me.x) != (way > 0))
        WalkTo(threat->Who.Place.x);    // he turns round to look
    return true;
}

/// The nearest guard whom he can reach before he turns round, unseen by all others.
const Autopilot::Guard* Autopilot::FindVictim() const
{
    const double now = Time::RealNow();
    const Guard* victim = nullptr;
    float nearest = LongestStalk;
    for (const auto& guard : m_Guards) {
        const Vec2 way = guard.Who.Place - m_Now.Me;
        const float distance = std::abs(way.x);
        const bool isInSight = now < guard.SeenAt + Blink && std::abs(way.y) < 1;    // cameras hang above him
        const bool isInTime = guard.IsPatrol ? now + distance / RunSpeed < guard.Since + StrikeSeconds : IsTrusted(guard, m_Now.Me.x);
        if (distance < nearest && isInSight && !guard.Who.Faces(m_Now.Me.x) && (distance < StalkingDistance || isInTime)) {
            nearest = distance;
            victim = &guard;
        }
    }
    const bool isSeen = victim && (FindThreat(m_Now.Me.x, victim) || FindThreat(victim->Who.Place.x, victim));
    return isSeen ? nullptr : victim;
}

/// Somebody looks at him, or may soon: into the next hiding place, or away from there.
void Autopilot::Evade(float hidingWay)
{
    const auto distance = [this](Vec2 place) { return std::abs(place.x - m_Now.Me.x); };
    const auto faces = [this](const Guard* threat) { return threat && threat->Who.Faces(m_Now.Me.x); };
    const auto* threat = FindThreat(m_Now.Me.x);
    auto places = m_Now.HidingPlaces;
    std::erase_if(places, [&](Vec2 place) { return distance(place) > hidingWay || (!faces(threat) && faces(FindThreat(place.x))); });
    if (m_Now.Use == LanguageManager::Data().game.Hide)
        m_Hands.Tap(Key::E);
    else if (const auto nearest = std::ranges::min_element(places, {}, distance); nearest != places.end())
        Travel(nearest->x);
    else if (m_Level.IsDoor(m_Now.Use))
        m_Hands.Tap(Key::E);
    else if (faces(threat))
        Travel(m_Now.Me.x + (threat->Who.Place.x < m_Now.Me.x ? RetreatWay : -RetreatWay));
}
}
