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
constexpr float BackDistance = 14;        // to a guard's back; if the guard turns round, the player is out of sight after a few steps
constexpr float ExtraDistance = 0.6f;     // a player who steps back from a guard goes this much farther than necessary
constexpr float StepLength = 0.3f;        // how far the player walks until the next decision
constexpr float MaxWayToHide = 4;         // to a hiding place when a guard is looking
constexpr float MaxWayToWait = 9;         // to a hiding place where the player waits for a guard to go away
constexpr float RetreatDistance = 4;      // how far the player walks away from a guard who is looking
constexpr float SafeStalkDistance = 4;    // a guard this near can't turn round before the player strikes
constexpr float MaxStalkDistance = 10;
constexpr float StrikeDistance = 0.7f;
constexpr float GuardPositionError = 0.8f;    // how wrong the remembered position of a standing guard may be

constexpr float PlayerSpeed = 4, PatrolSpeed = 1.5f;    // units a second

// Habits of guards, in seconds. A patrol stands for a while at each end of its way, then turns round and comes back.
constexpr double PatrolStandSeconds = 10;
constexpr double MaxWalkSeconds = 4;
constexpr double SafeStrikeSeconds = 9.5;    // for this long after the last movement of a patrol, the player can strike it from behind
constexpr double SafePassSeconds = 7;        // for this long after the last movement of a patrol, the player can walk behind its back
constexpr double NeverTurnsSeconds = 11;     // a guard who hasn't moved or turned for this long will never do so

// The player's attention, in seconds.
constexpr float MinNoticeDelay = 0.1f, MaxNoticeDelay = 0.4f;    // until the player notices that a guard is looking
constexpr double SightGap = 0.5;                                 // a guard seen within this time counts as still in view
constexpr double SameSideSeconds = 3;    // how long a guard who has left the view is expected to look to the same side
constexpr double MemorySeconds = 30;     // after this time, a guard out of view is forgotten
constexpr double Patience = 45;          // after this time, the player stops waiting or hiding
constexpr double HurrySeconds = 4;       // how long a player who has lost patience walks on without hiding or waiting
}

/// Updates the remembered guards from what is in view, and forgets guards who must be elsewhere or haven't been seen for a long time.
void Autopilot::UpdateGuards()
{
    const double now = Time::RealNow();
    const float walkedDistance = PatrolSpeed * static_cast<float>(now - m_GuardsUpdatedAt);    // of a walking guard since the last update
    m_GuardsUpdatedAt = now;
    for (const auto& seenGuard : m_Sight.UnawareGuards)
        UpdateGuard(seenGuard);
    if (m_Sight.IsAboutToBeNoticed)
        AddGuardOutsideView();
    for (auto& guard : m_Guards) {
        WalkOnOutOfView(guard, walkedDistance);
        const bool isPositionInView = m_Sight.View.Contains(BodyCenter(guard.Unit.Position));
        const bool isMissed = isPositionInView && !guard.IsInView();
        if (!isMissed)
            guard.NotMissedAt = now;
    }
    std::erase_if(m_Guards, [now](const Guard& guard) {
        const bool isMissing = now > guard.NotMissedAt + SightGap;
        return isMissing || now > guard.SeenAt + MemorySeconds;
    });
}

/// Updates the remembered guard who is probably the one in view now, or adds a new guard.
void Autopilot::UpdateGuard(const Sight::Unit& seenGuard)
{
    Guard* guard = FindRememberedGuard(seenGuard);
    if (!guard) {
        AddGuard(seenGuard);
        return;
    }
    const double now = Time::RealNow();
    constexpr float standingTolerance = 0.02f;    // units
    const bool hasMoved = Distance(guard->Unit.Position, seenGuard.Position) > standingTolerance;
    const bool hasTurned = guard->Unit.FacesLeft != seenGuard.FacesLeft;
    const bool wasInView = now < guard->SeenAt + SightGap;
    guard->IsWalking = hasMoved && wasInView;
    if (guard->IsWalking) {
        guard->IsPatrol = true;
        guard->LastMovedOrTurnedAt = now;
    } else if (hasMoved || hasTurned) {
        guard->IsPatrol = true;
        // The guard has walked or turned round at some time since `SeenAt`, probably after standing for the usual time.
        const double usuallyMovesAt = guard->LastMovedOrTurnedAt + PatrolStandSeconds;
        guard->LastMovedOrTurnedAt = std::clamp(usuallyMovesAt, guard->SeenAt, now);
    }
    guard->Unit = seenGuard;
    guard->SeenAt = now;
}

/// Returns the remembered guard who is probably `seenGuard`: the nearest one. Returns null if this guard can't have walked so far since it
/// was last seen.
Autopilot::Guard* Autopilot::FindRememberedGuard(const Sight::Unit& seenGuard)
{
    const double now = Time::RealNow();
    Guard* nearest = nullptr;
    float nearestDistance = std::numeric_limits<float>::infinity();
    for (auto& guard : m_Guards) {
        const bool isAlreadyRecognized = guard.IsInView();    // as another one of the guards in view
        const float distance = Distance(guard.Unit.Position, seenGuard.Position);
        if (!isAlreadyRecognized && distance < nearestDistance) {
            nearest = &guard;
            nearestDistance = distance;
        }
    }
    if (!nearest)
        return nullptr;
    const float mayHaveWalked = PatrolSpeed * static_cast<float>(now - nearest->SeenAt);
    return nearestDistance <= GuardPositionError + mayHaveWalked ? nearest : nullptr;
}

void Autopilot::AddGuard(const Sight::Unit& unit)
{
    const double now = Time::RealNow();
    m_Guards.push_back({.Unit = unit, .LastMovedOrTurnedAt = now, .SeenAt = now, .NotMissedAt = now});
}

/// Called when the display warns that somebody is about to notice the player. If no known guard can be the reason, it must be a guard
/// outside the view. Then adds one who looks at the player.
void Autopilot::AddGuardOutsideView()
{
    constexpr float tolerance = 4;    // units; the positions of guards out of view are only estimated
    const auto maySeePlayer = [this](const Guard& guard) {
        return guard.Unit.Faces(PlayerX()) && DistanceTo(guard.Unit.Position.x) < SightRange + tolerance;
    };
    if (std::ranges::any_of(m_Guards, maySeePlayer))
        return;
    // The guard is probably on the side where the player sees less far.
    const bool isGuardAtRight = PlayerX() >= m_Sight.View.Center().x;
    constexpr float distance = SightRange - StepLength;    // just near enough to see the player, but out of view
    const Vec2 position = m_Sight.PlayerPosition + Vec2{isGuardAtRight ? distance : -distance, 0};
    AddGuard({.Position = position, .FacesLeft = isGuardAtRight});
}

/// If the guard has walked out of view, moves its remembered position: assumes that it walks on for `MaxWalkSeconds`.
void Autopilot::WalkOnOutOfView(Guard& guard, float walkedDistance)
{
    const double now = Time::RealNow();
    const bool isStillWalking = guard.IsWalking && now < guard.SeenAt + MaxWalkSeconds;
    if (!guard.IsInView() && isStillWalking)
        guard.Unit.Position.x += guard.Unit.FacesLeft ? -walkedDistance : walkedDistance;
}

/// Whether the guard probably looks away from `x` now, and for long enough that a player there is safe for a while.
bool Autopilot::ProbablyKeepsLookingAwayFrom(const Guard& guard, float x)
{
    const double now = Time::RealNow();
    const bool wasFacingX = guard.Unit.Faces(x);    // when the player last saw the guard
    if (wasFacingX) {
        // Some guards never turn round. So that the player doesn't wait for them forever, we assume that each one does after a while.
        double probablyTurnsAwayAt = guard.SeenAt + SameSideSeconds;
        if (guard.IsPatrol)    // a patrol stands for a while before it turns round
            probablyTurnsAwayAt = std::max(probablyTurnsAwayAt, guard.LastMovedOrTurnedAt + PatrolStandSeconds);
        return now > probablyTurnsAwayAt;
    }
    if (guard.IsPatrol)
        return now < guard.LastMovedOrTurnedAt + SafePassSeconds;    // later, it may turn back to `x`
    const bool neverTurns = guard.SeenAt > guard.LastMovedOrTurnedAt + NeverTurnsSeconds;
    return neverTurns;
}

/// Whether the guard sees a player at `x`, or may turn round soon and see the player there.
bool Autopilot::MaySee(const Guard& guard, float x) const
{
    float safeDistance = SightRange;
    if (!guard.Unit.Faces(x))
        safeDistance = BackDistance;    // the guard may turn round
    else if (m_IsSteppingBack)
        safeDistance = SightRange + ExtraDistance;    // so that the player doesn't stop at the very edge of the guard's sight
    const bool isTooNear = std::abs(guard.Unit.Position.x - x) < safeDistance;
    const Vec2 playerAtGuardHeight{x, guard.Unit.Position.y};    // because cameras hang above the players
    return isTooNear && !ProbablyKeepsLookingAwayFrom(guard, x) && Way::IsOpen(playerAtGuardHeight, guard.Unit.Position);
}

/// Returns the nearest guard who sees a player at `x` or may do so soon, or null.
const Autopilot::Guard* Autopilot::FindThreat(float x) const
{
    const Guard* threat = nullptr;
    float nearestDistance = std::numeric_limits<float>::infinity();
    for (const auto& guard : m_Guards) {
        const float distance = std::abs(guard.Unit.Position.x - x);
        if (distance < nearestDistance && MaySee(guard, x)) {
            nearestDistance = distance;
            threat = &guard;
        }
    }
    return threat;
}

/// Hides from guards, waits for them or strikes them down, in missions where nobody has noticed the players yet. Returns whether this keeps
/// the player busy.
bool Autopilot::TrySneak()
{
    const bool isStealthMission = GameModeBase::Instance()->As<StealthModeBase>() != nullptr;
    const bool isNoticed = m_Sight.IsAlarm || !m_Sight.Enemies.empty();    // guards who haven't noticed anybody are `UnawareGuards`
    if (!isStealthMission || isNoticed)
        return false;
    UpdateGuards();
    const bool isFarFromHidingPlace = DistanceTo(m_LastHidingX) > MaxWayToHide;
    if (isFarFromHidingPlace)
        m_FarFromHidingPlaceAt = Time::RealNow();    // a player who then stays near one hiding place for too long gets impatient
    if (m_Sight.IsInHidingPlace) {
        WaitInHidingPlace();
        return true;
    }
    if (!m_Goal)
        return false;
    // `m_Sight` is a moment old. But players know their own position without a delay, so that they stop before a guard sees them.
    const Vec2 delayedPosition = m_Sight.PlayerPosition;
    const Vec2 presentPosition = m_NewSights.back().Content.PlayerPosition;
    m_Sight.PlayerPosition = presentPosition;
    const bool isBusy = TryAvoidGuards();
    m_Sight.PlayerPosition = delayedPosition;    // so that it fits the rest of `m_Sight` again
    return isBusy;
}

/// Leaves the hiding place when no guard could see the player, when the player can strike a guard, or after a long time.
void Autopilot::WaitInHidingPlace()
{
    const double now = Time::RealNow();
    m_LastHidingX = PlayerX();
    const bool isImpatient = now > m_FarFromHidingPlaceAt + Patience;    // the player has been here, or near here, for too long
    if (isImpatient)
        m_HurriesUntil = now + HurrySeconds;    // until then, the player goes on even if a guard is looking
    if (isImpatient || !FindThreat(PlayerX()) || FindVictim())
        m_Hands.Tap(ActionKey::LeaveHidingPlace);
}

/// Hides from a guard, strikes it down or waits for it. Returns false if the player can go on to the goal instead.
bool Autopilot::TryAvoidGuards()
{
    const auto* threat = FindThreat(PlayerX());
    const bool isWatched = threat && threat->Unit.Faces(PlayerX());
    const bool isInDanger = isWatched || m_Sight.IsAboutToBeNoticed;
    const bool hasNoticedDanger = UpdateNoticedDanger(isInDanger);    // true a moment after the danger has begun
    const bool isInHurry = Time::RealNow() < m_HurriesUntil;          // after a long wait, the player goes on even if a guard is looking
    if (hasNoticedDanger && !isInHurry) {
        Evade(MaxWayToHide);
        return true;
    }
    if (const auto* victim = FindVictim()) {
        m_Hands.Tap(ActionKey::TakeDownGuard);    // strikes as soon as the guard is near enough
        RunTo(victim->Unit.Position.x, StrikeDistance);
        return true;
    }
    if (isInHurry)
        return false;
    return TryWaitForGuards(isWatched);
}

/// Returns whether the player has noticed the danger: like a human, only a moment after it has begun. Must be called at each decision.
bool Autopilot::UpdateNoticedDanger(bool isInDanger)
{
    const double now = Time::RealNow();
    if (!isInDanger)
        m_NoticesDangerAt = now + Random::Float(MinNoticeDelay, MaxNoticeDelay);    // counted from the last call without danger
    return isInDanger && now >= m_NoticesDangerAt;
}

/// Waits if a guard could see the player at the next step towards the goal. Returns false if the player can go on, or has waited for too
/// long. `isWatched`: a guard is looking at the player already.
bool Autopilot::TryWaitForGuards(bool isWatched)
{
    m_Sight.CanSprint = false;    // from here on, `RunTo` only walks, so that the player sees guards in time
    const Vec2 destination = m_Level.GetFirstStep(m_Sight.PlayerPosition, *m_Goal);
    const auto* threat = FindThreat(GetNextX(destination));
    if (!threat) {
        m_WaitingSince.reset();
        return false;
    }
    const double now = Time::RealNow();
    if (!m_WaitingSince)
        m_WaitingSince = now;
    const bool isImpatient = now > *m_WaitingSince + Patience;    // stays true until no guard is a threat
    if (isImpatient)
        return false;

    m_IsSteppingBack = isWatched;           // `MaySee` then demands a little more distance from the guard
    if (isWatched || threat->IsPatrol) {    // the player also hides from a patrol, because it will come back
        Evade(MaxWayToWait);
        return true;
    }
    // The player waits, turned towards the guard, because the camera shows more on the side to which the player looks.
    const bool looksRight = m_Sight.View.Center().x > PlayerX();
    const bool isGuardRight = threat->Unit.Position.x > PlayerX();
    const bool isDestinationRight = destination.x > PlayerX();
    const bool isGuardOnWay = isGuardRight == isDestinationRight;    // for a guard behind, the player doesn't turn back
    if (isGuardOnWay && looksRight != isGuardRight)
        WalkTo(threat->Unit.Position.x);    // a step towards the guard turns the player round
    return true;
}

/// Returns where the player will be a moment later on the way to `destination`, which is the goal or a door.
float Autopilot::GetNextX(Vec2 destination) const
{
    const bool isAtDoor = destination != *m_Goal && DistanceTo(destination.x) < DoorReach;
    if (isAtDoor) {
        if (const auto exit = m_Level.FindExit(destination))
            return exit->x;
    }
    const float way = destination.x - PlayerX();    // negative to the left
    return PlayerX() + std::clamp(way, -StepLength, StepLength);
}

/// Returns the nearest guard whom the player can strike from behind. Returns null if there is none, or if another guard would see this.
const Autopilot::Guard* Autopilot::FindVictim() const
{
    const Guard* victim = nullptr;
    float nearestDistance = MaxStalkDistance;
    for (const auto& guard : m_Guards) {
        const float distance = DistanceTo(guard.Unit.Position.x);
        if (distance < nearestDistance && CanStrikeFromBehind(guard)) {
            nearestDistance = distance;
            victim = &guard;
        }
    }
    if (!victim)
        return nullptr;
    const bool isSeen = IsSeenByOthers(*victim, PlayerX()) || IsSeenByOthers(*victim, victim->Unit.Position.x);
    return isSeen ? nullptr : victim;
}

/// Whether the player can get to the guard before it turns round.
bool Autopilot::CanStrikeFromBehind(const Guard& guard) const
{
    const double now = Time::RealNow();
    const bool wasJustInView = now < guard.SeenAt + SightGap;
    const bool isOnSameHeight = std::abs(guard.Unit.Position.y - m_Sight.PlayerPosition.y) < 1;    // false for cameras, which hang higher
    if (!wasJustInView || !isOnSameHeight || guard.Unit.Faces(PlayerX()))
        return false;
    const float distance = DistanceTo(guard.Unit.Position.x);
    const bool isWithinReach = distance < SafeStalkDistance;    // the guard has no time to turn round
    if (isWithinReach)
        return true;
    if (!guard.IsPatrol)
        return ProbablyKeepsLookingAwayFrom(guard, PlayerX());
    const double arrivesAt = now + distance / PlayerSpeed;
    return arrivesAt < guard.LastMovedOrTurnedAt + SafeStrikeSeconds;
}

/// Whether a guard other than the victim sees a player at `x`.
bool Autopilot::IsSeenByOthers(const Guard& victim, float x) const
{
    return std::ranges::any_of(m_Guards, [&](const Guard& guard) { return &guard != &victim && guard.Unit.Faces(x) && MaySee(guard, x); });
}

/// Gets out of the sight of a guard who looks at the player or may do so soon: into a hiding place or through a door. If there is
/// neither, walks away from a guard who is looking, and waits for one who isn't.
void Autopilot::Evade(float maxHidingDistance)
{
    const auto* threat = FindThreat(PlayerX());
    const bool isWatched = threat && threat->Unit.Faces(PlayerX());
    const bool mayBeSeenHiding = isWatched;    // the guard sees the player anyway
    const auto hidingX = FindHidingPlace(maxHidingDistance, mayBeSeenHiding);
    const bool isAtHidingPlace = m_Sight.InteractText == LanguageManager::Data().game.Hide;
    if (isAtHidingPlace)
        m_Hands.Tap(ActionKey::Interact);
    else if (hidingX)
        RunTo(*hidingX);
    else if (m_Level.IsDoorText(m_Sight.InteractText))
        m_Hands.Tap(ActionKey::Interact);
    else if (isWatched)
        RunTo(PlayerX() + (threat->Unit.Position.x < PlayerX() ? RetreatDistance : -RetreatDistance));
}

/// Returns the x of the nearest hiding place within `maxDistance`, or null. Leaves out places where a guard would see the player arrive,
/// unless `mayBeSeenHiding` is true.
std::optional<float> Autopilot::FindHidingPlace(float maxDistance, bool mayBeSeenHiding) const
{
    std::optional<float> nearest;
    for (const Vec2 place : m_Sight.HidingPlaces) {
        const bool isNearest = !nearest || DistanceTo(place.x) < DistanceTo(*nearest);
        if (!isNearest || DistanceTo(place.x) > maxDistance)
            continue;
        const auto* guard = FindThreat(place.x);
        const bool seesPlayerArrive = guard && guard->Unit.Faces(PlayerX());
        if (mayBeSeenHiding || !seesPlayerArrive)
            nearest = place.x;
    }
    return nearest;
}
}
