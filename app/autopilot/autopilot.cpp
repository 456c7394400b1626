#include "app/autopilot/autopilot.h"

#include "app/autopilot/way.h"
#include "engine/core/time.h"
#include "game/frame/language_manager.h"
#include "game/modes/defense/shop.h"
#include "game/modes/defense/wave_mode_base.h"
#include "game/modes/siege/siege_mission.h"

namespace Korvane {
namespace {
constexpr double ReactionSeconds = 0.2;      // from what happens on the screen until the autopilot reacts
constexpr double DecisionInterval = 0.08;    // seconds; short enough for the two quick taps of a leap
constexpr float FarAway = 10;                // units; used where only the direction matters: the destination moves on with the player
constexpr float MaxWayToSupplies = 9;        // units; without any ammo the player goes farther

constexpr float FollowingDistance = 8;    // units that the player keeps from a fleeing target, which may turn round and fire
constexpr float AimShare = 0.85f;         // share of the weapon's range within which the player fires
constexpr float MinThrowDistance = 4, MaxThrowDistance = 9;    // units
constexpr double GrenadeInterval = 6;                          // seconds
constexpr double UnderFireSeconds = 4;                         // for this long after a hit, the player counts as under fire
constexpr double MaxSecondsWithoutAmmo = 20;                   // after this time, the player even runs through a crowd to get ammo

constexpr double StuckSeconds = 0.3;         // a retreating player who stands still for this long has reached a wall
constexpr double BreakOutSeconds = 1.5;      // how long a player who is stuck at a wall runs past the enemies
constexpr double GiantPauseSeconds = 0.6;    // time to run past a giant between two of its blows
}

/// Looks at the screen several times a second. Reacts to each sight only after a delay, as a human player would.
void Autopilot::OnFrame()
{
    const double now = Time::RealNow();
    if (now < m_NextDecisionAt)
        return;
    m_NextDecisionAt = now + DecisionInterval;
    const auto mode = GameModeBase::Instance();
    const bool isNewMatch = mode != m_Mode;    // each match has its own mode object
    if (isNewMatch) {
        m_Mode = mode;
        ForgetLastMatch();
    }
    if (auto sight = Sight::Capture()) {
        m_NewSights.push_back({now, std::move(*sight)});
        const bool canReact = m_NewSights.front().CapturedAt + ReactionSeconds <= now;
        if (canReact) {
            UpdateSight(std::move(m_NewSights.front().Content));
            m_NewSights.pop_front();
            m_Goal = ChooseGoal();
            ChooseKeys();
        }
    } else {
        m_NewSights.clear();    // the player isn't alive in a match
    }
    m_Hands.PressKeys();    // also releases the keys that weren't chosen again
}

void Autopilot::ForgetLastMatch()
{
    static_cast<MatchMemory&>(*this) = MatchMemory();
    // The times without fights and without ammo are counted from the start of the match.
    m_LastFightAt = Time::RealNow();
    m_HadAmmoAt = Time::RealNow();
}

/// Makes `newSight` the current sight, and remembers what will matter later: a hit, parts of the level, and a crowd of enemies.
void Autopilot::UpdateSight(Sight newSight)
{
    const bool wasHit = newSight.Health < m_Sight.Health;
    if (wasHit) {
        m_LastHitAt = Time::RealNow();
        m_LastDamageShare = m_Sight.Health - newSight.Health;
    }
    m_Sight = std::move(newSight);
    m_Level.Remember(m_Sight);
    RememberCrowd();
}

/// Chooses the keys for the current sight. Each `Try...` returns true if it keeps the player busy. Then the functions after it aren't
/// called this time.
void Autopilot::ChooseKeys()
{
    if (TryFollowLesson())
        return;
    CrouchOrStandUp();
    HealAndPrepareWeapon();
    BuyOnPanel();
    if (TrySneak())
        return;
    if (TryPickUp())
        return;
    const auto nearest = std::ranges::min_element(m_Sight.Enemies, {}, [this](const auto& enemy) { return DistanceTo(enemy.Position.x); });
    if (nearest != m_Sight.Enemies.end()) {
        m_LastFightAt = Time::RealNow();
        Fight(*nearest);
    } else {
        PursueGoal();
    }
}

/// Crouches if the player was in cover at the last decision, and otherwise stands up.
void Autopilot::CrouchOrStandUp()
{
    if (m_ShouldCrouch != m_Sight.IsCrouching)
        m_Hands.Tap(ActionKey::Crouch);    // this key also lets a crouching player stand up
    m_ShouldCrouch = false;                // until the player takes cover again
}

/// Takes ammo or medicine if the interact button offers it. Returns whether this keeps the player busy.
bool Autopilot::TryPickUp()
{
    const auto& texts = LanguageManager::Data().Interaction;
    const bool isAmmo = m_Sight.InteractText == texts.TakeAmmo;
    const bool isMedicine = m_Sight.InteractText == texts.TakeMed;
    if (!isAmmo && !isMedicine)
        return false;
    const Vec2* item = FindNearest(isAmmo ? m_Sight.Ammo : m_Sight.Medicine);
    const bool canWalkToItem = item && m_Sight.Enemies.empty();
    if (!canWalkToItem) {
        m_Hands.Tap(ActionKey::Interact);
        return false;    // the player can fight or go on meanwhile
    }
    // The player first walks onto the item, because the same key may open a door beside it.
    constexpr float tolerance = 0.5f;    // units
    if (DistanceTo(item->x) >= tolerance)
        WalkTo(item->x, tolerance);
    else
        m_Hands.Tap(ActionKey::Interact);
    return true;
}

/// Uses a healing item if necessary, and changes or reloads the weapon.
void Autopilot::HealAndPrepareWeapon()
{
    if (!IsOutOfAmmo())
        m_HadAmmoAt = Time::RealNow();
    // A heavy hit takes even a player with full health below this limit. The player then heals at once, because another one could follow.
    constexpr float lowHealthAfterHeavyHit = 1 - HeavyHitShare;
    const float healsBelow = WasLastHitHeavy() ? lowHealthAfterHeavyHit : LowHealth;
    if (m_Sight.Health < healsBelow && m_Sight.HealItems > 0)
        m_Hands.Tap(ActionKey::Heal);
    const bool isWeaponInHandEmpty = m_Sight.MagazineAmmo + m_Sight.ReserveAmmo == 0;
    if (m_Sight.CanSwitchToPrimary || (isWeaponInHandEmpty && m_Sight.HasAmmoInOtherWeapon))
        m_Hands.Tap(ActionKey::SwapWeapon);
    else if (isWeaponInHandEmpty)
        m_Hands.Tap(ActionKey::TakeWeapon);    // from the ground
    else if (m_Sight.MagazineAmmo == 0 && !m_Sight.IsReloading)
        m_Hands.Tap(ActionKey::Reload);
}

/// Fires and throws grenades at the enemy, and moves meanwhile.
void Autopilot::Fight(const Sight::Unit& enemy)
{
    const float distance = DistanceTo(enemy.Position.x);
    const float shootingRange = m_Sight.WeaponRange * AimShare;
    if (distance <= shootingRange)
        m_Hands.Hold(enemy.Position.x < PlayerX() ? ActionKey::FireLeft : ActionKey::FireRight);
    const bool isInThrowingRange = distance > MinThrowDistance && distance < MaxThrowDistance;
    if (m_Sight.Grenades > 0 && isInThrowingRange && Time::RealNow() >= m_NextGrenadeAt) {
        m_NextGrenadeAt = Time::RealNow() + GrenadeInterval;
        m_Hands.Tap(ActionKey::ThrowGrenade);
    }
    MoveInFight(enemy, shootingRange);
}

/// Moves the player during a fight. There may be several reasons to move; the most important one comes first.
void Autopilot::MoveInFight(const Sight::Unit& enemy, float shootingRange)
{
    const Vec2* supplies = FindSuppliesInFight();
    const bool mustBuyAmmo = IsOutOfAmmo() && !supplies;
    if (mustBuyAmmo && TryGoShopping())
        return;

    const float distance = DistanceTo(enemy.Position.x);
    const bool isFit = m_Sight.Health > LowHealth;
    const bool needsCover = (m_Sight.IsReloading || m_Sight.Health < LowHealth) && distance >= CloseDistance;
    const auto cover = needsCover ? FindCover() : std::nullopt;
    const auto post = FindPost();                                        // null except in a stronghold
    const float minDistance = std::min(CloseDistance, shootingRange);    // to the enemy; smaller for a weapon with a short range
    const bool isEnemyTheGoal = m_Goal && std::abs(m_Goal->x - enemy.Position.x) < 1;
    const bool isEnemyEscaping = isEnemyTheGoal && !enemy.Faces(PlayerX()) && distance > FollowingDistance;
    if (supplies)
        WalkTo(supplies->x);
    else if (m_IsRushing && isFit)
        RunTo(m_FlagX);
    else if (cover)
        TakeCover(*cover);
    else if (distance < minDistance)
        BackAway();
    else if (post)
        WalkTo(*post);
    else if (distance > shootingRange || isEnemyEscaping)
        WalkTo(enemy.Position.x);
    else if (m_Goal && !isEnemyTheGoal && isFit)
        PursueGoal();
}

/// Returns the position of what the player needs most, or null if too many enemies are on the way there. After a long time without ammo,
/// the player doesn't care about the enemies.
const Vec2* Autopilot::FindSuppliesInFight() const
{
    const Vec2* supplies = FindSupplies();
    const bool isDesperate = IsOutOfAmmo() && Time::RealNow() > m_HadAmmoAt + MaxSecondsWithoutAmmo;
    if (!supplies || isDesperate)
        return supplies;
    const bool isTooDangerous = CountEnemiesOnWay(supplies->x) > MaxEnemiesToPass;
    return isTooDangerous ? nullptr : supplies;
}

/// Goes to the goal, unless the player needs supplies or wants to buy something. In a stronghold, the player first waits until there has
/// been no fight for a while. Without a goal, looks for more doors or waits for the next wave.
void Autopilot::PursueGoal()
{
    if (const Vec2* supplies = FindSupplies()) {
        RunTo(supplies->x);
        return;
    }
    const bool isUnderFire = Time::RealNow() < m_LastHitAt + UnderFireSeconds;    // even an enemy out of view may have hit the player
    const bool isReadyToAdvance = m_Goal && HasSeenNoEnemyForLong() && !isUnderFire && !IsOutOfAmmo();
    const bool mayShopFirst = !isReadyToAdvance || m_Sight.IsLowOnAmmo;    // a player who can advance goes shopping only if ammo is low
    if (mayShopFirst && TryGoShopping())
        return;
    if (!m_Goal) {
        if (m_Level.HasDoors())
            Explore();
        else if (GameModeBase::Instance()->As<WaveModeBase>())
            WaitForWave();
        return;
    }
    const auto post = FindPost();    // where the player waits in a stronghold; null in other modes
    if (post && !isReadyToAdvance)
        RunTo(*post);
    else
        GoToGoal();
}

void Autopilot::GoToGoal()
{
    const Vec2 step = m_Level.GetFirstStep(m_Sight.PlayerPosition, *m_Goal);    // the goal itself, or a door on the way
    const bool hasSquad = GameModeBase::Instance()->As<SiegeMission>() && !m_Sight.Allies.empty();
    if (hasSquad)
        WalkTo(step.x);    // stays with the squad: a player far ahead of it would be the target of all enemies
    else
        RunTo(step.x);
    if (ShouldInteract(step))
        m_Hands.Tap(ActionKey::Interact);
}

/// Whether the player should press the interact key now: to open a door on the way to the goal, or to use an object other than a shop or a
/// hiding place. `step` is where the player has to go first: the goal itself, or a door.
bool Autopilot::ShouldInteract(Vec2 step) const
{
    const bool isHidingPlace = m_Sight.InteractText == LanguageManager::Data().game.Hide;
    if (m_Sight.InteractText.empty() || isHidingPlace || IsAtShop())
        return false;
    const bool isStepDoor = step != *m_Goal || m_Level.IsDoor(*m_Goal);
    const bool isAtDoorOnWay = isStepDoor && DistanceTo(step.x) < DoorReach;
    if (isAtDoorOnWay)
        return true;
    const bool isAtWrongDoor = m_Level.IsDoorText(m_Sight.InteractText);
    if (isAtWrongDoor)
        return false;
    // `m_Sight` is a moment old, so a player who walks past a door may have reached it by now. At the goal, the player takes this risk.
    const bool isNearWrongDoor = m_Level.IsDoor(m_Sight.PlayerPosition, 2 * DoorReach);
    const bool isAtGoal = DistanceTo(m_Goal->x) < DoorReach;
    return isAtGoal || !isNearWrongDoor;
}

/// Goes to the side from which the next wave will probably come.
void Autopilot::WaitForWave()
{
    constexpr float viewDistance = 13;    // units; from this distance, the place where enemies appeared is just in view
    const auto side = m_Level.FindEnemySide(PlayerX());
    if (!side)
        return;
    // Where there are shops, the players can enlarge the level. The next wave may then come from farther away than the last one.
    const bool mayLevelHaveGrown = !m_Level.Find<Shop>().empty();
    if (mayLevelHaveGrown)
        RunTo(PlayerX() + side->Direction * FarAway);
    else
        RunTo(side->FarthestX - side->Direction * viewDistance);
}

/// Whether no enemy has been in view for so long that the player should go and look for them.
bool Autopilot::HasSeenNoEnemyForLong() const
{
    constexpr double patience = 8;    // seconds
    return Time::RealNow() > m_LastFightAt + patience;
}

/// Whether the last fight has ended only a moment ago, so that there is time for shops and cabinets before the next wave.
bool Autopilot::HasTimeForErrands() const
{
    constexpr double errandSeconds = 10;
    return Time::RealNow() < m_LastFightAt + errandSeconds;
}

/// Runs to the next wall, then to the wall on the other side, and so on.
void Autopilot::Explore()
{
    const bool isAtWall = !Way::IsOpen(m_Sight.PlayerPosition, m_Sight.PlayerPosition + Vec2{m_ExploringSide * DoorReach, 0});
    if (isAtWall)
        m_ExploringSide = -m_ExploringSide;
    RunTo(PlayerX() + m_ExploringSide * FarAway);
}

/// Returns the distance to `x`, for comparisons. The current destination counts as a little nearer (`Way::DestinationBonus`).
float Autopilot::GetWayCost(float x) const
{
    constexpr float tolerance = 0.1f;    // units
    const bool isDestination = std::abs(x - m_DestinationX) < tolerance;
    return DistanceTo(x) - (isDestination ? Way::DestinationBonus : 0);
}

/// Returns the nearest of these positions that isn't behind a gate, or null.
const Vec2* Autopilot::FindNearest(const std::vector<Vec2>& positions) const
{
    const Vec2* nearest = nullptr;
    for (const Vec2& position : positions) {
        const bool isNearer = !nearest || GetWayCost(position.x) < GetWayCost(nearest->x);
        if (isNearer && Way::HasNoGateBetween(m_Sight.PlayerPosition, position))
            nearest = &position;
    }
    return nearest;
}

/// Returns the position of what the player needs most: ammo, a weapon, medicine or a grenade. Returns null if that is too far away,
/// even if other supplies are near.
const Vec2* Autopilot::FindSupplies() const
{
    const Vec2* found = nullptr;
    if (m_Sight.IsLowOnAmmo)
        found = FindNearest(m_Sight.Ammo);
    if (!found && IsOutOfAmmo())
        found = FindNearest(m_Sight.Weapons);
    if (!found && m_Sight.Health < LowHealth && m_Sight.HealItems == 0)
        found = FindNearest(m_Sight.Medicine);
    if (!found && m_Sight.Grenades == 0 && m_Sight.Enemies.empty())
        found = FindNearest(m_Sight.SpareGrenades);
    const bool isWorthWay = found && (IsOutOfAmmo() || GetWayCost(found->x) < MaxWayToSupplies);
    return isWorthWay ? found : nullptr;
}

/// Returns the nearest x, at most 3 units away, where cover protects the player from all visible enemies. Returns null if there is none.
std::optional<float> Autopilot::FindCover() const
{
    for (const float offset : {0, -1, 1, -2, 2, -3, 3}) {
        const Vec2 position = m_Sight.PlayerPosition + Vec2{offset, 0};
        const auto isProtected = [position](const auto& enemy) { return Way::IsCovered(position, enemy.Position); };
        if (std::ranges::all_of(m_Sight.Enemies, isProtected))
            return position.x;
    }
    return std::nullopt;
}

/// Goes behind cover, and crouches there if no enemy is near.
void Autopilot::TakeCover(float x)
{
    constexpr float tolerance = 0.3f;          // units
    constexpr float dangerousDistance = 10;    // units; a crouching player couldn't get away from a nearer enemy
    const bool isInCover = DistanceTo(x) <= tolerance;
    m_ShouldCrouch = isInCover && CountEnemies(x, dangerousDistance) == 0;
    WalkTo(x, tolerance);
}

/// Walks away from the enemies. At a wall, a player who is hurt or has just taken a heavy hit runs past them to the other side if they are
/// few.
void Autopilot::BackAway()
{
    const double now = Time::RealNow();
    const bool isBreakingOut = now < m_BreakingOutUntil;    // already on the way past the enemies
    if (isBreakingOut) {
        RunTo(PlayerX() + m_RetreatSide * FarAway);
        return;
    }
    m_RetreatSide = GetSaferSide();
    const bool isAtWall = UpdateStandingTime() > StuckSeconds;    // nothing else stops a retreating player
    // A heavy hit usually comes from a giant, which pauses after each blow.
    const bool isGiantPausing = WasLastHitHeavy() && now < m_LastHitAt + GiantPauseSeconds;
    const bool shouldBreakOut = m_Sight.Health < LowHealth || isGiantPausing;
    if (isAtWall && shouldBreakOut && CountEnemies(PlayerX(), CloseDistance) <= MaxEnemiesToPass) {
        m_RetreatSide = -m_RetreatSide;    // towards the enemies
        m_BreakingOutUntil = now + BreakOutSeconds;
    }
    WalkTo(PlayerX() + m_RetreatSide * FarAway);
}

/// Returns for how many seconds the player has been standing still. Called only during a retreat.
double Autopilot::UpdateStandingTime()
{
    constexpr double maxSeconds = 2 * StuckSeconds;    // a longer time probably began in an earlier retreat to the same place
    const double now = Time::RealNow();
    const bool hasMoved = DistanceTo(m_StandingX) > 0.1f;
    const bool isFromEarlierRetreat = now - m_StandingSince > maxSeconds;
    if (hasMoved || isFromEarlierRetreat) {
        m_StandingX = PlayerX();
        m_StandingSince = now;
    }
    return now - m_StandingSince;
}

std::ptrdiff_t Autopilot::CountEnemies(float x, float maxDistance) const
{
    return std::ranges::count_if(m_Sight.Enemies, [=](const auto& enemy) { return std::abs(enemy.Position.x - x) < maxDistance; });
}

/// Returns the number of visible enemies between the player and `x`, or near `x`.
std::ptrdiff_t Autopilot::CountEnemiesOnWay(float x) const
{
    const float left = std::min(PlayerX(), x - CloseDistance);
    const float right = std::max(PlayerX(), x + CloseDistance);
    return CountEnemies((left + right) / 2, (right - left) / 2);
}

/// Returns the side with fewer enemies, -1 for left and 1 for right. Near enemies count more.
float Autopilot::GetSaferSide() const
{
    float leftMinusRight = 0;    // the enemies at the left, minus those at the right
    for (const auto& enemy : m_Sight.Enemies) {
        const float weight = 1 / (1 + DistanceTo(enemy.Position.x));
        const bool isEnemyAtRight = enemy.Position.x > PlayerX();
        leftMinusRight += isEnemyAtRight ? -weight : weight;
    }
    return leftMinusRight < 0 ? -1.0f : 1.0f;
}

void Autopilot::WalkTo(float x, float tolerance)
{
    m_DestinationX = x;
    if (DistanceTo(x) > tolerance)
        m_Hands.Hold(x < PlayerX() ? ActionKey::MoveLeft : ActionKey::MoveRight);
}

/// Like `WalkTo`, but sprints if the way is long enough.
void Autopilot::RunTo(float x, float tolerance)
{
    constexpr float minSprintDistance = 3;    // units
    WalkTo(x, tolerance);
    if (m_Sight.CanSprint && DistanceTo(x) > minSprintDistance)
        m_Hands.Hold(ActionKey::Sprint);
}
}
