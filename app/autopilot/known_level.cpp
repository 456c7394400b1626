#include "app/autopilot/known_level.h"

#include "app/autopilot/way.h"
#include "game/scenery/transition.h"

#include <deque>

namespace Korvane {
using Interaction::Transition;

namespace {
constexpr float OutOfView = 20;    // units; positions this far from the player are never on the screen
}

/// Adds what the player sees now. Must be called for each new sight: if the player has moved far since the previous call, this
/// function assumes that the player went through a door.
void KnownLevel::Remember(const Sight& sight)
{
    RememberFixtures(sight);
    RememberWalls(sight);
    const bool isFirstSight = !m_StartX;
    if (isFirstSight) {
        m_StartX = sight.PlayerPosition.x;
        m_PlayerPosition = sight.PlayerPosition;
    }
    RememberEnemies(sight);
    constexpr float maxRun = 1.5f;    // units; the player can't run farther between two calls
    const bool wentThroughDoor = Distance(m_PlayerPosition, sight.PlayerPosition) > maxRun;
    if (wentThroughDoor)
        LearnExit(m_PlayerPosition, sight.PlayerPosition);
    m_PlayerPosition = sight.PlayerPosition;
}

void KnownLevel::RememberFixtures(const Sight& sight)
{
    std::erase_if(m_Fixtures, [](const auto& known) { return !known.Seen.Object; });    // null if the object was destroyed
    for (const auto& seen : sight.Fixtures) {
        if (!seen.Object)
            continue;
        auto known = std::ranges::find(m_Fixtures, seen.Object, [](const auto& other) { return other.Seen.Object; });
        const bool isNew = known == m_Fixtures.end();
        if (isNew)
            known = m_Fixtures.insert(known, KnownFixture());
        known->Seen = seen;
        known->WasWeaponListSeen |= seen.IsWeaponListOpen;
    }
}

/// Remembers walls to the left and to the right of the player that are in view.
void KnownLevel::RememberWalls(const Sight& sight)
{
    for (const bool isLeft : {true, false}) {
        const Vec2 edgeOfView{isLeft ? sight.View.Min.x : sight.View.Max.x, sight.PlayerPosition.y};
        const bool isWallInView = !Way::IsOpen(sight.PlayerPosition, edgeOfView);
        if (isWallInView && !KnowsWall(sight.PlayerPosition, isLeft))
            m_Walls.push_back({.SeenFrom = sight.PlayerPosition, .IsLeft = isLeft});
    }
}

/// Extends `m_EnemyBounds` so that it contains all visible enemies.
void KnownLevel::RememberEnemies(const Sight& sight)
{
    for (const auto& enemy : sight.Enemies) {
        const float x = enemy.Position.x;
        const bool isFirst = !m_EnemyBounds;
        if (isFirst)
            m_EnemyBounds = {x, x};
        const auto [left, right] = *m_EnemyBounds;
        m_EnemyBounds = {std::min(left, x), std::max(right, x)};
    }
}

/// Stores that the door near `from` leads to `to`. Assumes that the door near `to`, if there is one, leads back.
void KnownLevel::LearnExit(Vec2 from, Vec2 to)
{
    constexpr float reach = 1;    // units
    for (auto& known : m_Fixtures) {
        if (!known.Seen.Object || !known.Seen.Object->Get<Transition>())
            continue;
        if (Distance(known.Position(), from) < reach)
            known.Exit = to;
        else if (Distance(known.Position(), to) < reach && !known.Exit)
            known.Exit = from;
    }
}

/// Whether the player has seen a wall on this side of `from`.
bool KnownLevel::KnowsWall(Vec2 from, bool isLeft) const
{
    return std::ranges::any_of(m_Walls, [=](const Wall& wall) { return wall.IsLeft == isLeft && Way::IsOpen(from, wall.SeenFrom); });
}

/// Returns all known doors that can be used, even if the player doesn't know where they lead.
std::vector<const KnownLevel::KnownFixture*> KnownLevel::FindDoors() const
{
    std::vector<const KnownFixture*> doors;
    for (const auto& known : m_Fixtures) {
        const auto& object = known.Seen.Object;
        const auto door = object && object->IsActive() ? object->Get<Transition>() : nullptr;
        if (door && door->m_Destination)
            doors.push_back(&known);
    }
    return doors;
}

const KnownLevel::KnownFixture* KnownLevel::FindDoor(Vec2 position, float maxDistance) const
{
    const auto doors = FindDoors();
    const auto isNear = [=](const KnownFixture* door) { return Distance(door->Position(), position) < maxDistance; };
    const auto door = std::ranges::find_if(doors, isNear);
    return door == doors.end() ? nullptr : *door;
}

bool KnownLevel::KnowsWeaponsOf(const SceneObject& weaponShop) const
{
    return std::ranges::any_of(m_Fixtures, [&](const auto& known) { return known.WasWeaponListSeen && known.Seen.Object == &weaponShop; });
}

/// Returns the side of the player's starting position from which enemies have come. If they came from both sides, returns the one nearer to
/// `fromX`. Returns null if no enemy was seen far enough from the starting position.
std::optional<KnownLevel::EnemySide> KnownLevel::FindEnemySide(float fromX) const
{
    constexpr float nearStart = 15;    // units; enemies seen this near to the starting position may have come from either side
    if (!m_EnemyBounds)
        return std::nullopt;
    const auto [leftmostX, rightmostX] = *m_EnemyBounds;
    const bool cameFromLeft = leftmostX < *m_StartX - nearStart;
    const bool cameFromRight = rightmostX > *m_StartX + nearStart;
    const bool isLeftNearer = fromX - leftmostX < rightmostX - fromX;
    if (cameFromLeft && (!cameFromRight || isLeftNearer))
        return EnemySide{.Direction = -1, .FarthestX = leftmostX};
    if (cameFromRight)
        return EnemySide{.Direction = 1, .FarthestX = rightmostX};
    return std::nullopt;
}

bool KnownLevel::HasDoors() const { return !Find<Transition>().empty(); }

std::optional<Vec2> KnownLevel::FindExit(Vec2 position) const
{
    const auto* door = FindDoor(position);
    return door ? door->Exit : std::nullopt;
}

bool KnownLevel::IsDoor(Vec2 position, float maxDistance) const { return FindDoor(position, maxDistance) != nullptr; }

bool KnownLevel::IsDoorText(const std::string& interactText) const
{
    const auto hasText = [&](const KnownFixture* door) { return door->Seen.Object->Get<Transition>()->InteractMessage() == interactText; };
    return std::ranges::any_of(FindDoors(), hasText);
}

/// Returns the position of the first door on the way to a goal, or null if no way is known. The way has as few doors as possible, but at
/// least one. `isGoalReachable` tells whether the goal can be reached from a position without another door.
std::optional<Vec2> KnownLevel::FindDoorOnWay(Vec2 from, const std::function<bool(Vec2 position)>& isGoalReachable) const
{
    struct Place {
        Vec2 Position;
        const KnownFixture* FirstDoor;    // of the way from `from` to this place; null at `from` itself
    };
    std::deque<Place> placesToSearch = {{from, nullptr}};    // places behind fewer doors come first
    auto unusedDoors = FindDoors();
    std::erase_if(unusedDoors, [](const auto* door) { return !door->Exit; });
    while (!placesToSearch.empty()) {
        const Place place = placesToSearch.front();
        placesToSearch.pop_front();
        if (place.FirstDoor && isGoalReachable(place.Position))
            return place.FirstDoor->Position();
        std::vector<const KnownFixture*> stillUnusedDoors;
        for (const auto* door : unusedDoors) {
            const auto* firstDoor = place.FirstDoor ? place.FirstDoor : door;
            if (Way::IsOpen(place.Position, door->Position()))
                placesToSearch.push_back({*door->Exit, firstDoor});
            else
                stillUnusedDoors.push_back(door);
        }
        unusedDoors = stillUnusedDoors;
    }
    return std::nullopt;
}

/// Returns the first of these doors that the player can reach without another door. If there is none, returns the first door on the way to
/// any of them, or null if no way is known.
std::optional<Vec2> KnownLevel::FindWayToAny(Vec2 from, const std::vector<Vec2>& doors) const
{
    const auto findReachable = [&](Vec2 position) {
        return std::ranges::find_if(doors, [position](Vec2 door) { return Way::IsOpen(position, door); });
    };
    const auto reachable = findReachable(from);
    if (reachable != doors.end())
        return *reachable;
    return FindDoorOnWay(from, [&](Vec2 position) { return findReachable(position) != doors.end(); });
}

/// Returns a door that the player hasn't tried and that is much nearer than `door`, or null. The way through this door may be shorter.
std::optional<Vec2> KnownLevel::FindPossibleShortcut(Vec2 from, Vec2 door) const
{
    for (const auto* other : FindDoors()) {
        const Vec2 position = other->Position();
        const bool isMuchNearer = Distance(from, position) < Distance(from, door) / 2;
        const bool isUntried = !other->Exit;    // where it leads isn't known yet
        if (isUntried && isMuchNearer && Way::IsOpen(from, position))
            return position;
    }
    return std::nullopt;
}

/// Returns where to walk first on the way from `from` to `to`: `to` itself, or a door on the way. If no way is known, returns
/// a place where the player may find one.
Vec2 KnownLevel::GetFirstStep(Vec2 from, Vec2 to) const
{
    const auto isGoalReachable = [to](Vec2 position) { return Way::IsOpen(position, to); };
    if (isGoalReachable(from))
        return to;
    if (const auto door = FindDoorOnWay(from, isGoalReachable))
        return FindPossibleShortcut(from, *door).value_or(*door);

    // No way is known. The player goes towards the goal up to a wall, then tries new doors, then goes the other way up to a wall.
    const bool isGoalLeft = to.x < from.x;
    if (!KnowsWall(from, isGoalLeft))
        return to;
    if (const auto door = FindUntriedDoor(from, to))
        return *door;
    const bool hasTriedEverything = KnowsWall(from, !isGoalLeft);
    if (hasTriedEverything)
        return to;
    const Vec2 farOnOtherSide = from + Vec2{isGoalLeft ? OutOfView : -OutOfView, 0};
    return farOnOtherSide;
}

/// Returns the first door on the way to a door that the player hasn't tried, preferably to one near `to`. This may be the untried door
/// itself. Returns null if there is none.
std::optional<Vec2> KnownLevel::FindUntriedDoor(Vec2 from, Vec2 to) const
{
    std::vector<Vec2> untriedDoors;
    for (const auto* door : FindDoors()) {
        const bool isTried = door->Exit.has_value();
        if (!isTried)
            untriedDoors.push_back(door->Position());
    }
    std::ranges::sort(untriedDoors, {}, [to](Vec2 door) { return Distance(door, to); });
    return FindWayToAny(from, untriedDoors);
}

/// Returns the nearest door that no player has opened, or the first door on the way to it. Returns null if no such door is known, or no way
/// to one.
std::optional<Vec2> KnownLevel::FindWayToClosedDoor(Vec2 from, std::optional<Vec2> currentGoal) const
{
    std::vector<Vec2> closedDoors;
    for (const auto* door : FindDoors()) {
        // The child "Open" is active while the door is open. Stairs also count as doors, but have no such child and are never closed.
        const auto openChild = door->Seen.Object->Find("Open");
        if (openChild && !openChild->IsActive())
            closedDoors.push_back(door->Position());
    }
    // The current goal counts as a little nearer, so that the player doesn't go back and forth between two doors.
    const auto preferredDistance = [=](Vec2 door) { return Distance(from, door) - (currentGoal == door ? Way::DestinationBonus : 0); };
    std::ranges::sort(closedDoors, {}, preferredDistance);
    return FindWayToAny(from, closedDoors);    // prefers the doors at the beginning of the list
}
}
