// How the player gets past guards and security cameras before the alarm.

#include "app/autopilot/autopilot.h"
#include "app/autopilot/way.h"
#include "engine/core/random.h"
#include "engine/core/time.h"
#include "game/frame/language_manager.h"
#include "game/modes/stealth/stealth_mode_base.h"

namespace Korvane {
namespace {
// Distances in units.
constexpr float SightRange = 15.2f;       // a little more than that of guards and cameras
constexpr float WatchDistance = 14;       // the player stays this far from a guard's back, to be away soon if the guard turns round
constexpr float Margin = 0.6f;            // the player steps back this much farther than necessary
constexpr float StepLength = 0.3f;        // how far the player looks ahead
constexpr float MaxWayToHide = 4;         // to a hiding place when a guard is looking
constexpr float MaxWayToWait = 9;         // to a hiding place where the player waits for a guard to go away
constexpr float RetreatDistance = 4;      // how far the player walks away from a guard who is looking
constexpr float SafeStalkDistance = 4;    // a guard this near can't turn round before the player strikes
constexpr float MaxStalkDistance = 10;
constexpr float StrikeDistance = 0.7f;
constexpr float MaxGuardShift = 0.8f;    // a guard in view who is this near to the position of a remembered guard is the same one

constexpr float PlayerSpeed = 4, PatrolSpeed = 1.5f;    // units a second

// Habits of guards, in seconds. A patrol stands for a while at each end of its way, then turns round and comes back.
constexpr double PatrolStandSeconds = 10;
constexpr double MaxWalkSeconds = 4;
constexpr double SafeStrikeSeconds = 9.5;    // for this long after a patrol has moved, the player can strike it from behind
constexpr double SafePassSeconds = 7;        // for this long after a patrol has moved, the player can walk behind its back
constexpr double NeverTurnsSeconds = 11;     // a guard who hasn't moved for this long never turns round

// The player's attention, in seconds.
constexpr float MinNoticeDelay = 0.1f, MaxNoticeDelay = 0.4f;    // until the player notices that a guard is looking
constexpr double SightGap = 0.5;                                 // a guard seen within this time counts as still in view
constexpr double GlanceInterval = 3;                             // how long a guard who has left the view is expected to look the same way
constexpr double MemorySeconds = 30;                             // then a guard out of view is forgotten
constexpr double Patience = 45;                                  // then the player stops waiting or hiding
constexpr double HurrySeconds = 4;                               // how long an impatient player then ignores the guards
}

/// Updates the remembered guards from what is in view. Guards who leave the view are expected to walk on for a moment. Forgets guards who
/// must be elsewhere, or haven't been seen for a long time.
void Autopilot::UpdateGuards()
{
    const double now = Time::RealNow();
    const float walkedDistance = PatrolSpeed * static_cast<float>(now - m_GuardsUpdatedAt);    // of a guard since the last update
    m_GuardsUpdatedAt = now;
    for (const auto& seenGuard : m_Sight.UnawareGuards)
        UpdateGuard(seenGuard);

    const auto maySeePlayer = [this](const Guard& guard) {
        return guard.Unit.Faces(PlayerX()) && DistanceTo(guard.Unit.Position.x) < SightRange + SafeStalkDistance;
    };
    if (m_Sight.IsAboutToBeNoticed && std::ranges::none_of(m_Guards, maySeePlayer)) {
        // Somebody outside the view looks at the player, probably on the side where the view ends nearer to the player.
        const float offset = std::copysign(SightRange - StepLength, PlayerX() - m_Sight.View.Center().x);
        const Sight::Unit watcher{.Position = m_Sight.PlayerPosition + Vec2{offset, 0}, .FacesLeft = offset > 0};
        m_Guards.push_back({.Unit = watcher, .LastMovedAt = now, .SeenAt = now, .PlausibleAt = now});
    }

    for (auto& guard : m_Guards) {
        const bool isOutOfView = now > guard.SeenAt;
        if (isOutOfView && guard.IsWalking && now < guard.SeenAt + MaxWalkSeconds)
            guard.Unit.Position.x += guard.Unit.FacesLeft ? -walkedDistance : walkedDistance;
        const Vec2 body = guard.Unit.Position + Vec2{0, 1};    // `Position` is on the ground
        if (!m_Sight.View.Contains(body))
            guard.PlausibleAt = now;    // the guard may be where it is expected, because the player can't see this place
    }
    std::erase_if(m_Guards, [now](const Guard& guard) {
        // The guard isn't seen although the expected position is in view, so it must be elsewhere.
        const bool hasDisappeared = now > guard.PlausibleAt + SightGap;
        return hasDisappeared || now > guard.SeenAt + MemorySeconds;
    });
}

/// Remembers a guard that is in view now: updates the nearest remembered guard, or adds a new one if none is near enough.
void Autopilot::UpdateGuard(const Sight::Unit& seenGuard)
{
    const double now = Time::RealNow();
    const auto distanceOf = [&](const Guard& guard) {
        const bool isUpdated = guard.SeenAt == now;    // it is another one of the guards in view
        return isUpdated ? std::numeric_limits<float>::infinity() : Distance(guard.Unit.Position, seenGuard.Position);
    };
    const auto maxDistanceOf = [now](const Guard& guard) {
        const float mayHaveWalked = PatrolSpeed * static_cast<float>(now - guard.SeenAt);
        return MaxGuardShift + mayHaveWalked;
    };
    const auto guard = std::ranges::min_element(m_Guards, {}, distanceOf);
    const bool isNew = guard == m_Guards.end() || distanceOf(*guard) > maxDistanceOf(*guard);
    if (isNew) {
        m_Guards.push_back({.Unit = seenGuard, .LastMovedAt = now, .SeenAt = now, .PlausibleAt = now});
        return;
    }
    constexpr float standingTolerance = 0.02f;    // units
    const bool hasMoved = distanceOf(*guard) > standingTolerance;
    const bool hasTurned = guard->Unit.FacesLeft != seenGuard.FacesLeft;
    guard->IsWalking = hasMoved && now < guard->SeenAt + SightGap;
    if (hasMoved || hasTurned) {
        // A guard who has moved while out of view probably did so after standing for the usual time.
        const double usuallyMovesAt = guard->LastMovedAt + PatrolStandSeconds;
        const double probablyMovedAt = std::clamp(usuallyMovesAt, guard->SeenAt, now);    // `SeenAt` is still when it was seen before
        guard->IsPatrol = true;
        guard->LastMovedAt = guard->IsWalking ? now : probablyMovedAt;
    }
    guard->Unit = seenGuard;
    guard->SeenAt = now;
    guard->PlausibleAt = now;
}

/// Whether the guard probably isn't looking towards `x` now, and won't do so for a while. `guard` is how the guard was seen last.
bool Autopilot::IsHarmless(const Guard& guard, float x)
{
    const double now = Time::RealNow();
    const bool lookedTowardsX = guard.Unit.Faces(x);
    if (lookedTowardsX) {
        // It is harmless if it has probably turned away since then. A patrol doesn't turn before it has stood for its usual time.
        const double looksAwayAt = guard.SeenAt + GlanceInterval;
        const double patrolTurnsAt = guard.IsPatrol ? guard.LastMovedAt + PatrolStandSeconds : 0;
        return now > std::max(looksAwayAt, patrolTurnsAt);
    }
    if (guard.IsPatrol)
        return now < guard.LastMovedAt + SafePassSeconds;                            // it will turn round some time after its last movement
    const bool neverTurns = guard.SeenAt > guard.LastMovedAt + NeverTurnsSeconds;    // it was seen standing still for so long
    return neverTurns;
}

/// Returns the nearest guard who looks at `x` or may do so soon, or null. If the player is about to strike `victim`, only counts other
/// guards who are looking already.
const Autopilot::Guard* Autopilot::FindThreat(float x, const Guard* victim) const
{
    const Guard* threat = nullptr;
    float nearestDistance = SightRange + Margin;
    for (const auto& guard : m_Guards) {
        // A guard who looks away may turn round, but not before the player has struck the victim.
        float dangerousDistance = victim ? 0 : WatchDistance;
        if (guard.Unit.Faces(x))
            dangerousDistance = SightRange + (m_IsSteppingBack ? Margin : 0);
        const float distance = std::abs(guard.Unit.Position.x - x);
        const bool isNearest = distance < nearestDistance;
        const Vec2 besideGuard{x, guard.Unit.Position.y};    // at the guard's height: cameras hang higher, but see the player as well
        if (isNearest && distance < dangerousDistance && &guard != victim && !IsHarmless(guard, x) &&
            Way::IsOpen(besideGuard, guard.Unit.Position)) {
            nearestDistance = distance;
            threat = &guard;
        }
    }
    return threat;
}

/// Hides from guards, waits for them or strikes them down, in missions where nobody has noticed the players yet. Returns whether this is
/// all that the player does now.
bool Autopilot::TrySneak()
{
    if (!GameModeBase::Instance()->As<StealthModeBase>() || m_Sight.IsAlarm || !m_Sight.Enemies.empty())
        return false;
    const double now = Time::RealNow();
    UpdateGuards();
    const bool hasLeftHidingPlace = DistanceTo(m_LastHidingX) > MaxWayToHide;    // not if the player only looks out and hides again
    if (hasLeftHidingPlace)
        m_HidingSince = now;
    if (m_Sight.IsInHidingPlace) {
        m_LastHidingX = PlayerX();
        const bool isImpatient = now > m_HidingSince + Patience;
        if (isImpatient)
            m_IgnoresGuardsUntil = now + HurrySeconds;
        if (isImpatient || !FindThreat(PlayerX()) || FindVictim())
            m_Hands.Tap(ActionKey::LeaveHidingPlace);
        return true;
    }
    if (!m_Goal)
        return false;
    // The current sight is a moment old. But players know their own position without a delay, so that they stop in time.
    const Vec2 delayedPosition = m_Sight.PlayerPosition;
    m_Sight.PlayerPosition = m_NewSights.back().Content.PlayerPosition;
    const bool isBusy = TryAvoidGuards();
    if (!isBusy)    // restores it, because the rest of `ChooseKeys` compares it with the positions of other units in the old sight
        m_Sight.PlayerPosition = delayedPosition;
    return isBusy;
}

/// Hides from a guard, strikes it down or waits for it. Returns false if the player can go on to the goal instead.
bool Autopilot::TryAvoidGuards()
{
    const double now = Time::RealNow();
    const bool ignoresGuards = now < m_IgnoresGuardsUntil;
    const auto* threat = FindThreat(PlayerX());
    const bool isWatched = threat && threat->Unit.Faces(PlayerX());
    // The player reacts only some time after a guard has begun to look, as a person would.
    if (!isWatched && !m_Sight.IsAboutToBeNoticed) {
        m_ReactsToGuardAt = now + Random::Float(MinNoticeDelay, MaxNoticeDelay);    // postponed as long as no guard looks
    } else if (now >= m_ReactsToGuardAt && !ignoresGuards) {
        Evade(MaxWayToHide);
        return true;
    }
    if (const auto* victim = FindVictim()) {
        m_Hands.Tap(ActionKey::TakeDownGuard);    // strikes as soon as the guard is near enough
        RunTo(victim->Unit.Position.x, StrikeDistance);
        return true;
    }
    if (ignoresGuards)
        return false;
    return TryWaitForGuards(isWatched);
}

/// Waits if a guard could see the player at the next step towards the goal. Returns false if the player can go on, or has waited for too
/// long. `isWatched`: a guard is looking at the player already.
bool Autopilot::TryWaitForGuards(bool isWatched)
{
    const double now = Time::RealNow();
    m_Sight.CanSprint = false;    // the player walks here, to see guards in time
    const Vec2 destination = m_Level.GetFirstStep(m_Sight.PlayerPosition, *m_Goal);
    const float way = destination.x - PlayerX();    // negative to the left
    const float nextStep = std::copysign(std::min(StepLength, std::abs(way)), way);
    const bool isAtDoor = std::abs(way) < DoorReach && destination != *m_Goal;
    const auto exit = isAtDoor ? m_Level.FindExit(destination) : std::nullopt;
    const float nextX = exit ? exit->x : PlayerX() + nextStep;    // where the player will be a moment later
    const auto* threat = FindThreat(nextX);
    if (!threat)
        m_WaitingSince = 0;
    else if (m_WaitingSince == 0)
        m_WaitingSince = now;
    if (!threat || now > m_WaitingSince + Patience)
        return false;

    m_IsSteppingBack = isWatched;                                   // `FindThreat` then adds a margin to the distance that the player keeps
    const bool looksRight = m_Sight.View.Center().x > PlayerX();    // the camera shows more on the side to which the player looks
    const bool isWayRight = way > 0;
    if (isWatched || threat->IsPatrol)
        Evade(MaxWayToWait);
    else if (looksRight != isWayRight)
        WalkTo(threat->Unit.Position.x);    // turns round to see the guard
    return true;
}

/// Returns the nearest guard whom the player can strike from behind, without being seen by other guards, or null.
const Autopilot::Guard* Autopilot::FindVictim() const
{
    const double now = Time::RealNow();
    const Guard* victim = nullptr;
    float nearestDistance = MaxStalkDistance;
    for (const auto& guard : m_Guards) {
        const float distance = DistanceTo(guard.Unit.Position.x);
        const bool isInView = now < guard.SeenAt + SightGap;
        const bool isSameHeight = std::abs(guard.Unit.Position.y - m_Sight.PlayerPosition.y) < 1;    // cameras hang higher
        const double arrivesAt = now + distance / PlayerSpeed;
        // A guard that is farther away must keep looking away until the player arrives.
        const bool isInTime = guard.IsPatrol ? arrivesAt < guard.LastMovedAt + SafeStrikeSeconds : IsHarmless(guard, PlayerX());
        const bool canReach = distance < SafeStalkDistance || isInTime;
        if (distance < nearestDistance && isInView && isSameHeight && canReach && !guard.Unit.Faces(PlayerX())) {
            nearestDistance = distance;
            victim = &guard;
        }
    }
    if (!victim)
        return nullptr;
    // Another guard must not see the player here or beside the victim.
    const bool isSeen = FindThreat(PlayerX(), victim) || FindThreat(victim->Unit.Position.x, victim);
    return isSeen ? nullptr : victim;
}

/// Gets out of the sight of a guard who looks at the player or may do so soon: into a hiding place, through a door, or simply away.
void Autopilot::Evade(float maxHidingDistance)
{
    const auto looksAtPlayer = [this](const Guard* guard) { return guard && guard->Unit.Faces(PlayerX()); };
    const auto* threat = FindThreat(PlayerX());
    auto hidingPlaces = m_Sight.HidingPlaces;
    std::erase_if(hidingPlaces, [&](Vec2 place) {
        // As long as no guard is looking at the player, the player doesn't go where one is looking.
        const bool isMoreDangerous = !looksAtPlayer(threat) && looksAtPlayer(FindThreat(place.x));
        return isMoreDangerous || DistanceTo(place.x) > maxHidingDistance;
    });
    const auto nearest = std::ranges::min_element(hidingPlaces, {}, [this](Vec2 place) { return DistanceTo(place.x); });
    if (m_Sight.InteractText == LanguageManager::Data().game.Hide)
        m_Hands.Tap(ActionKey::Interact);    // the player has reached a hiding place
    else if (nearest != hidingPlaces.end())
        RunTo(nearest->x);
    else if (m_Level.IsDoorText(m_Sight.InteractText))
        m_Hands.Tap(ActionKey::Interact);
    else if (looksAtPlayer(threat))    // runs away from this guard
        RunTo(PlayerX() + (threat->Unit.Position.x < PlayerX() ? RetreatDistance : -RetreatDistance));
}
}
