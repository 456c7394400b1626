#include "app/autopilot/autopilot.h"

#include "app/autopilot/way.h"
#include "engine/core/time.h"
#include "game/frame/language_manager.h"
#include "game/modes/defense/shop.h"
#include "game/modes/defense/wave_mode_base.h"
#include "game/modes/siege/siege_mission.h"

namespace Korvane {
namespace {
constexpr double ReactionSeconds = 0.2, DecisionSeconds = 0.08;    // two presses are quick enough for a leap
constexpr float FarAway = 10, SuppliesWorthAWalk = 9;              // units
constexpr double LongAtWall = 0.3, BreakOutSeconds = 1.5;
constexpr double BreathSeconds = 0.6;                   // after a heavy blow: he gets past before the next
constexpr float FollowingDistance = 8;                  // behind somebody who runs away: he may turn round and fire
constexpr float AimRange = 0.85f;                       // of the weapon's
constexpr float ThrowNearest = 4, ThrowFarthest = 9;    // units
constexpr double UnderFireSeconds = 4;                  // after a hit
constexpr double GrenadePause = 6;                      // seconds
constexpr double PatienceWithoutRounds = 20;            // seconds: then he runs through a crowd for some
}

void Autopilot::OnFrame()
{
    const double now = Time::RealNow();
    if (now < m_NextDecision)
        return;
    m_NextDecision = now + DecisionSeconds;
    if (const auto battle = GameModeBase::Instance(); std::exchange(m_Battle, battle) != battle) {
        MatchMemory::operator=({});
        m_LastFight = m_HadRoundsAt = now;
    }
    if (auto sight = Sight::Take()) {
        m_Seen.push_back({now, std::move(*sight)});
        if (m_Seen.front().At + ReactionSeconds <= now) {
            const float health = std::exchange(m_Now, std::move(m_Seen.front().What)).Health;
            if (m_Now.Health < health) {
                m_LastHit = now;
                m_LastWound = health - m_Now.Health;
            }
            m_Seen.pop_front();
            m_Level.Remember(m_Now);
            RememberCrowd();
            m_Objective = ChooseGoal();
            Decide();
        }
    } else {
        m_Seen.clear();
    }
    m_Hands.Move();
}

void Autopilot::Decide()
{
    if (Learn())
        return;
    if (std::exchange(m_Ducks, false) != m_Now.IsCrouching)
        m_Hands.Tap(Key::S);
    LookAfterHimself();
    BuyReinforcements();
    if (Sneak() || PickUp())
        return;
    const auto nearest =
        std::ranges::min_element(m_Now.Enemies, {}, [this](const auto& enemy) { return std::abs(enemy.Place.x - m_Now.Me.x); });
    if (nearest != m_Now.Enemies.end()) {
        m_LastFight = Time::RealNow();
        Fight(*nearest);
    } else {
        GoOn();
    }
}

/// Out of a fight he steps on it first: the same key may open a door beside it.
bool Autopilot::PickUp()
{
    const auto& texts = LanguageManager::Data().Interaction;
    if (m_Now.Use != texts.TakeAmmo && m_Now.Use != texts.TakeMed)
        return false;
    constexpr float onIt = 0.5f;    // units; he is on it when he has seen that
    const Vec2* thing = Nearest(m_Now.Use == texts.TakeAmmo ? m_Now.Ammo : m_Now.Medicine);
    const bool isCalm = thing && m_Now.Enemies.empty();
    if (!isCalm || std::abs(thing->x - m_Now.Me.x) < onIt)
        m_Hands.Tap(Key::E);
    else
        WalkTo(thing->x, onIt);
    return isCalm;
}

void Autopilot::LookAfterHimself()
{
    if (!IsOutOfRounds())
        m_HadRoundsAt = Time::RealNow();
    if (m_Now.Health < (FearsNextBlow() ? 1 - HeavyWound : Hurt) && m_Now.HealItems > 0)
        m_Hands.Tap(Key::H);
    if (m_Now.HasPrimaryAgain)
        m_Hands.Tap(Key::Q);
    else if (m_Now.Rounds + m_Now.Reserve == 0)
        m_Hands.Tap(m_Now.HasOtherWeapon ? Key::Q : Key::F);    // F takes what lies at his feet
    else if (m_Now.Rounds == 0 && !m_Now.IsReloading)
        m_Hands.Tap(Key::R);
}

void Autopilot::Fight(const Sight::Person& enemy)
{
    const float way = enemy.Place.x - m_Now.Me.x, distance = std::abs(way);
    const float range = m_Now.Range * AimRange;
    if (distance <= range)
        m_Hands.Hold(way < 0 ? Key::J : Key::L);
    if (m_Now.Grenades > 0 && distance > ThrowNearest && distance < ThrowFarthest && Time::RealNow() >= m_NextGrenade) {
        m_NextGrenade = Time::RealNow() + GrenadePause;
        m_Hands.Tap(Key::G);
    }
    const bool isTarget = m_Objective && std::abs(m_Objective->x - enemy.Place.x) < 1;
    const bool getsAway = isTarget && enemy.FacesLeft == (way < 0) && distance > FollowingDistance;
    const bool wantsCover = (m_Now.IsReloading || m_Now.Health < Hurt) && distance >= TooClose;
    const Vec2* supplies = FindSupplies();
    const bool isDesperate = IsOutOfRounds() && Time::RealNow() > m_HadRoundsAt + PatienceWithoutRounds;
    if (supplies && !isDesperate && CountOnWay(supplies->x) > FewEnough)
        supplies = nullptr;
    if (!supplies && IsOutOfRounds() && GoShopping())
        return;
    if (supplies)
        WalkTo(supplies->x);
    else if (m_Rushes && m_Now.Health > Hurt)
        Travel(m_Objective->x);
    else if (const auto cover = wantsCover ? FindCover() : std::nullopt)
        TakeCover(*cover);
    else if (distance < std::min(TooClose, range))
        BackAway();    // he fires on
    else if (const auto post = FindPost())
        WalkTo(*post);
    else if (distance > range || getsAway)
        WalkTo(enemy.Place.x);
    else if (m_Objective && !isTarget && m_Now.Health > Hurt)
        GoOn();
}

void Autopilot::GoOn()
{
    if (const Vec2* supplies = FindSupplies())
        return Travel(supplies->x);
    const bool isUnderFire = Time::RealNow() < m_LastHit + UnderFireSeconds;    // from beyond the picture
    const bool goesToMeetThem = m_Objective && IsLongCalm() && !isUnderFire && !IsOutOfRounds();
    if ((!goesToMeetThem || m_Now.IsShortOfRounds) && GoShopping())
        return;
    if (const auto post = FindPost(); post && m_Objective && !goesToMeetThem)
        return Travel(*post);
    if (!m_Objective) {
        if (m_Level.HasDoors())    // where one leads in, others lead on
            LookAround();
        else if (GameModeBase::Instance()->As<WaveModeBase>())
            AwaitWave();
        return;
    }
    const Vec2 step = m_Level.FirstStep(m_Now.Me, *m_Objective);
    const bool hasSquad = GameModeBase::Instance()->As<SiegeMission>() && !m_Now.Friends.empty();
    if (hasSquad)
        WalkTo(step.x);    // as they do: whoever is far ahead of them takes all the shots
    else
        Travel(step.x);
    if (m_Now.Use.empty() || m_Now.Use == LanguageManager::Data().game.Hide || IsAtStall())
        return;
    const bool leadsOn = std::abs(step.x - m_Now.Me.x) < DoorReach && (step != *m_Objective || m_Level.IsDoor(*m_Objective));
    const bool isAtGoal = std::abs(m_Objective->x - m_Now.Me.x) < DoorReach;
    const bool isBesideDoor = m_Level.IsDoor(m_Now.Me, 2 * DoorReach);    // he may have walked on to it
    if (leadsOn || (!m_Level.IsDoor(m_Now.Use) && (isAtGoal || !isBesideDoor)))
        m_Hands.Tap(Key::E);
}

/// Where the last one came from. Where ground is sold, they come from farther away each time: there he goes up to the fence.
void Autopilot::AwaitWave()
{
    constexpr float justInSight = 13;    // units
    if (const auto attack = m_Level.FindAttack(m_Now.Me.x))
        Travel(m_Level.Find<Shop>().empty() ? attack->Place - attack->Side * justInSight : m_Now.Me.x + attack->Side * FarAway);
}

/// Nobody comes: he goes to meet them.
bool Autopilot::IsLongCalm() const
{
    constexpr double patience = 8;    // seconds
    return Time::RealNow() > m_LastFight + patience;
}

/// For the rest of a pause he awaits the next wave.
bool Autopilot::HasTimeForErrands() const
{
    constexpr double enough = 10;    // seconds
    return Time::RealNow() < m_LastFight + enough;
}

/// He walks to the next wall, and back.
void Autopilot::LookAround()
{
    if (!Way::IsOpen(m_Now.Me, m_Now.Me + Vec2{m_LooksTo * DoorReach, 0}))
        m_LooksTo = -m_LooksTo;
    Travel(m_Now.Me.x + m_LooksTo * FarAway);
}

/// A little less where he already goes.
float Autopilot::WayTo(float x) const
{
    constexpr float same = 0.1f;    // units
    return std::abs(x - m_Now.Me.x) - (std::abs(x - m_GoesTo) < same ? Way::Persistence : 0);
}

/// None that lies beyond a gate.
const Vec2* Autopilot::Nearest(const std::vector<Vec2>& places) const
{
    const Vec2* nearest = nullptr;
    for (const Vec2& place : places) {
        if ((!nearest || WayTo(place.x) < WayTo(nearest->x)) && Way::IsWithinGates(m_Now.Me, place))
            nearest = &place;
    }
    return nearest;
}

const Vec2* Autopilot::FindSupplies() const
{
    const Vec2* found = nullptr;
    if (m_Now.IsShortOfRounds)
        found = Nearest(m_Now.Ammo);
    if (!found && IsOutOfRounds())
        found = Nearest(m_Now.Weapons);
    if (!found && m_Now.Health < Hurt && m_Now.HealItems == 0)
        found = Nearest(m_Now.Medicine);
    if (!found && m_Now.Grenades == 0 && m_Now.Enemies.empty())
        found = Nearest(m_Now.SpareGrenades);
    return found && (IsOutOfRounds() || WayTo(found->x) < SuppliesWorthAWalk) ? found : nullptr;
}

/// The nearest place where nobody whom he sees can hit him.
std::optional<float> Autopilot::FindCover() const
{
    for (const float away : {0, -1, 1, -2, 2, -3, 3}) {
        const Vec2 place = m_Now.Me + Vec2{away, 0};
        if (std::ranges::all_of(m_Now.Enemies, [&](const auto& enemy) { return Way::IsCovered(place, enemy.Place); }))
            return place.x;
    }
    return std::nullopt;
}

/// Far from all enemies he crouches there; on his knees he couldn't get away from one who comes close.
void Autopilot::TakeCover(float x)
{
    constexpr float behind = 0.3f;    // units
    m_Ducks = std::abs(x - m_Now.Me.x) <= behind && CountEnemies(x, FarAway) == 0;
    WalkTo(x, behind);
}

/// With his back to a wall he runs to the other side, if those in his way are few: hurt, or while a giant draws breath for the
/// next blow.
void Autopilot::BackAway()
{
    const double now = Time::RealNow();
    if (now < m_BreaksOutUntil)
        return Travel(m_Now.Me.x + m_Away * FarAway);
    m_Away = AwayFromCrowd();
    const double stands = now - m_StandsSince;
    const bool wantsOut = m_Now.Health < Hurt || (FearsNextBlow() && now < m_LastHit + BreathSeconds);
    if (std::abs(m_Now.Me.x - m_StandsAt) > 0.1f || stands > 2 * LongAtWall) {
        m_StandsAt = m_Now.Me.x;
        m_StandsSince = now;
    } else if (stands > LongAtWall && wantsOut && CountEnemies(m_Now.Me.x, TooClose) <= FewEnough) {
        m_Away = -m_Away;
        m_BreaksOutUntil = now + BreakOutSeconds;
    }
    WalkTo(m_Now.Me.x + m_Away * FarAway);
}

std::ptrdiff_t Autopilot::CountEnemies(float x, float within) const
{
    return std::ranges::count_if(m_Now.Enemies, [=](const auto& enemy) { return std::abs(enemy.Place.x - x) < within; });
}

/// Those whom he would have to pass, and those who stand there.
std::ptrdiff_t Autopilot::CountOnWay(float x) const
{
    const float left = std::min(m_Now.Me.x, x - TooClose), right = std::max(m_Now.Me.x, x + TooClose);
    return CountEnemies((left + right) / 2, (right - left) / 2);
}

/// The side on which fewer are near him.
float Autopilot::AwayFromCrowd() const
{
    float push = 0;
    for (const auto& enemy : m_Now.Enemies) {
        const float way = m_Now.Me.x - enemy.Place.x;
        push += std::copysign(1 / (1 + std::abs(way)), way);
    }
    return push < 0 ? -1.0f : 1.0f;
}

void Autopilot::WalkTo(float x, float reach)
{
    m_GoesTo = x;
    if (std::abs(x - m_Now.Me.x) > reach)
        m_Hands.Hold(x < m_Now.Me.x ? Key::A : Key::D);
}

void Autopilot::Travel(float x, float reach)
{
    WalkTo(x, reach);
    if (m_Now.CanSprint && std::abs(x - m_Now.Me.x) > 3)
        m_Hands.Hold(Key::LeftShift);
}
}
