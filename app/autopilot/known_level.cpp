#include "app/autopilot/known_level.h"

#include "app/autopilot/way.h"
#include "game/scenery/transition.h"

namespace Korvane {
using Interaction::Transition;

namespace {
constexpr float Unseen = 20;    // units: beyond the picture
}

void KnownLevel::Remember(const Sight& sight)
{
    std::erase_if(m_Known, [](const auto& known) { return !known.Seen.What; });
    for (const auto& seen : sight.Fixtures) {
        if (!seen.What)
            continue;
        auto known = std::ranges::find(m_Known, seen.What, [](const auto& other) { return other.Seen.What; });
        if (known == m_Known.end())
            known = m_Known.insert(known, Known());
        known->Seen = seen;
        known->WasOpen |= seen.IsOpen;
    }
    for (const bool isLeft : {true, false}) {
        const Vec2 edge{isLeft ? sight.View.Min.x : sight.View.Max.x, sight.Me.y};
        if (!Way::IsOpen(sight.Me, edge) && !KnowsEnd(sight.Me, isLeft))
            m_Ends.push_back({sight.Me, isLeft});
    }
    m_Start = m_Start.value_or(sight.Me.x);
    for (const auto& enemy : sight.Enemies) {
        const auto [left, right] = m_Attacked.value_or(std::pair(enemy.Place.x, enemy.Place.x));
        m_Attacked = {std::min(left, enemy.Place.x), std::max(right, enemy.Place.x)};
    }
    constexpr float leap = 1.5f;    // units: farther than one runs between two looks
    if (Distance(m_Me, sight.Me) > leap)
        LearnExit(m_Me, sight.Me);
    m_Me = sight.Me;
}

/// Somebody who went through a door thinks that the one behind him leads back.
void KnownLevel::LearnExit(Vec2 from, Vec2 to)
{
    constexpr float reach = 1;    // units
    for (auto& known : m_Known) {
        if (!known.Seen.What || !known.Seen.What->Get<Transition>())
            continue;
        if (Distance(known.Place(), from) < reach)
            known.Exit = to;
        else if (Distance(known.Place(), to) < reach && !known.Exit)
            known.Exit = from;
    }
}

/// Whether he has seen where the ground ends on that side, as far as one gets without a door.
bool KnownLevel::KnowsEnd(Vec2 from, bool isLeft) const
{
    return std::ranges::any_of(m_Ends, [=](const End& end) { return end.IsLeft == isLeft && Way::IsOpen(from, end.SeenFrom); });
}

/// Those that lead elsewhere.
std::vector<const KnownLevel::Known*> KnownLevel::FindDoors() const
{
    std::vector<const Known*> doors;
    for (const auto& known : m_Known) {
        const auto& object = known.Seen.What;
        const auto door = object && object->IsActive() ? object->Get<Transition>() : nullptr;
        if (door && door->m_Destination)
            doors.push_back(&known);
    }
    return doors;
}

const KnownLevel::Known* KnownLevel::FindDoor(Vec2 place, float within) const
{
    const auto doors = FindDoors();
    const auto isHere = [=](const Known* door) { return Distance(door->Place(), place) < within; };
    const auto door = std::ranges::find_if(doors, isHere);
    return door == doors.end() ? nullptr : *door;
}

bool KnownLevel::HasOpened(const SceneObject& rack) const
{
    return std::ranges::any_of(m_Known, [&](const auto& known) { return known.WasOpen && known.Seen.What == &rack; });
}

std::optional<KnownLevel::Attack> KnownLevel::FindAttack(float from) const
{
    constexpr float near = 15;    // units
    if (!m_Attacked)
        return std::nullopt;
    const auto [left, right] = *m_Attacked;
    const bool isLeft = left < *m_Start - near;
    const bool isRight = right > *m_Start + near;
    if (isLeft && (!isRight || from - left < right - from))
        return Attack{left, -1};
    return isRight ? std::optional(Attack{right, 1}) : std::nullopt;
}

bool KnownLevel::HasDoors() const { return !Find<Transition>().empty(); }

std::optional<Vec2> KnownLevel::FindExit(Vec2 place) const
{
    const auto* door = FindDoor(place);
    return door ? door->Exit : std::nullopt;
}

bool KnownLevel::IsDoor(Vec2 place, float within) const { return FindDoor(place, within) != nullptr; }

bool KnownLevel::IsDoor(const std::string& offer) const
{
    return std::ranges::any_of(FindDoors(),
                               [&](const Known* door) { return door->Seen.What->Get<Transition>()->InteractMessage() == offer; });
}

/// The first of the doors that lead to where this holds; none if none does that he has been through.
std::optional<Vec2> KnownLevel::FindDoorTo(Vec2 from, const std::function<bool(Vec2 place)>& isThere) const
{
    struct Step {
        const Known* Door;
        int Before;    // the step that led here; -1 from where he stands
    };
    auto ways = FindDoors();
    std::erase_if(ways, [](const auto* door) { return !door->Exit; });
    std::vector<Step> steps;    // the nearest first
    for (int at = -1; at < std::ssize(steps); ++at) {
        const Vec2 place = at < 0 ? from : *steps[static_cast<size_t>(at)].Door->Exit;
        if (at >= 0 && isThere(place)) {
            int first = at;
            while (steps[static_cast<size_t>(first)].Before >= 0)
                first = steps[static_cast<size_t>(first)].Before;
            return steps[static_cast<size_t>(first)].Door->Place();
        }
        std::erase_if(ways, [&](const auto* door) {
            const bool isNext = Way::IsOpen(place, door->Place());
            if (isNext)
                steps.push_back({door, at});
            return isNext;
        });
    }
    return std::nullopt;
}

/// The first of these doors to which he can walk, or else the one through which he gets to any of them.
std::optional<Vec2> KnownLevel::FindWayToOne(Vec2 from, const std::vector<Vec2>& doors) const
{
    const auto findFrom = [&](Vec2 place) { return std::ranges::find_if(doors, [place](Vec2 door) { return Way::IsOpen(place, door); }); };
    const auto first = findFrom(from);
    return first != doors.end() ? *first : FindDoorTo(from, [&](Vec2 place) { return findFrom(place) != doors.end(); });
}

std::optional<Vec2> KnownLevel::FindShortCut(Vec2 from, Vec2 door) const
{
    for (const auto* other : FindDoors()) {
        const Vec2 place = other->Place();
        if (!other->Exit && Way::IsOpen(from, place) && Distance(from, place) < Distance(from, door) / 2)
            return place;
    }
    return std::nullopt;
}

Vec2 KnownLevel::FirstStep(Vec2 from, Vec2 to) const
{
    const auto isThere = [to](Vec2 place) { return Way::IsOpen(place, to); };
    if (isThere(from))
        return to;
    if (const auto door = FindDoorTo(from, isThere))
        return FindShortCut(from, *door).value_or(*door);
    const bool isLeft = to.x < from.x;
    if (!KnowsEnd(from, isLeft))
        return to;
    std::vector<Vec2> untried;
    for (const auto* door : FindDoors()) {
        if (!door->Exit)
            untried.push_back(door->Place());
    }
    std::ranges::sort(untried, {}, [to](Vec2 door) { return Distance(door, to); });
    const Vec2 otherSide = from + Vec2{isLeft ? Unseen : -Unseen, 0};
    return FindWayToOne(from, untried).value_or(KnowsEnd(from, !isLeft) ? to : otherSide);
}

std::optional<Vec2> KnownLevel::FindClosedDoor(Vec2 from, std::optional<Vec2> goal) const
{
    std::vector<Vec2> closed;
    for (const auto* door : FindDoors()) {
        const auto open = door->Seen.What->Find("Open");    // stairs have none: they stay barred until all are open
        if (open && !open->IsActive())
            closed.push_back(door->Place());
    }
    std::ranges::sort(closed, {}, [=](Vec2 door) { return Distance(from, door) - (goal == door ? Way::Persistence : 0); });
    return FindWayToOne(from, closed);
}
}
