#include "app/autopilot/known_level.h"

#include "app/autopilot/way.h"
#include "game/scenery/transition.h"

#include <deque>

using Korvane::Interaction::Transition;

namespace {
struct Door {
    Vec2 Place, Exit;
    int Before = -1;    // the door through which one got here
    bool IsKnown = false;
};

/// Those that lead elsewhere.
std::vector<Ref<Transition>> FindDoors(const KnownLevel& level)
{
    auto doors = level.FindAll<Transition>();
    std::erase_if(doors, [](const auto& door) { return !door->m_Destination; });
    return doors;
}

/// The first of the doors that lead to where this holds; none if none does.
std::optional<Vec2> FindDoorTo(Vec2 from, const std::vector<Ref<Transition>>& ways, const auto& isThere)
{
    std::vector<Door> doors;
    for (const auto& door : ways)
        doors.push_back({door->Object().Position().xy(), door->m_Destination->Position().xy()});
    std::deque<int> next{-1};    // from where the search goes on, the nearest first; -1 is where he stands
    while (!next.empty()) {
        const int at = next.front();
        next.pop_front();
        const Vec2 place = at < 0 ? from : doors[static_cast<size_t>(at)].Exit;
        if (at >= 0 && isThere(place)) {
            int first = at;
            while (doors[static_cast<size_t>(first)].Before >= 0)
                first = doors[static_cast<size_t>(first)].Before;
            return doors[static_cast<size_t>(first)].Place;
        }
        for (int i = 0; i < std::ssize(doors); ++i) {
            auto& door = doors[static_cast<size_t>(i)];
            if (door.IsKnown || !Way::IsOpen(place, door.Place))
                continue;
            door.IsKnown = true;
            door.Before = at;
            next.push_back(i);
        }
    }
    return std::nullopt;
}
}

void KnownLevel::Remember(const Sight& sight)
{
    std::erase_if(m_Places, [](const auto& place) { return !place; });    // those of the last match
    for (const auto& place : sight.Places) {
        if (place && std::ranges::find(m_Places, place) == m_Places.end())
            m_Places.push_back(place);
    }
}

bool KnownLevel::HasDoors() const { return !FindAll<Transition>().empty(); }

std::optional<Vec2> KnownLevel::FindExit(Vec2 place) const
{
    constexpr float same = 0.1f;    // units
    for (const auto& door : FindDoors(*this)) {
        if (Distance(door->Object().Position().xy(), place) < same)
            return door->m_Destination->Position().xy();
    }
    return std::nullopt;
}

bool KnownLevel::IsDoor(Vec2 place) const { return FindExit(place).has_value(); }

bool KnownLevel::IsDoor(const std::string& offer) const
{
    return std::ranges::any_of(FindDoors(*this), [&](const auto& door) { return door->InteractMessage() == offer; });
}

Vec2 KnownLevel::FirstStep(Vec2 from, Vec2 to) const
{
    const auto isThere = [to](Vec2 place) { return Way::IsOpen(place, to); };
    return isThere(from) ? to : FindDoorTo(from, FindDoors(*this), isThere).value_or(to);
}

std::optional<Vec2> KnownLevel::FindClosedDoor(Vec2 from, std::optional<Vec2> goal) const
{
    auto doors = FindDoors(*this);
    std::erase_if(doors, [](const auto& door) { return !door->Object().Find("Open"); });    // stairs stay barred until all are open
    std::vector<Vec2> closed;
    for (const auto& door : doors) {
        if (!door->Object().Child("Open").IsActive())
            closed.push_back(door->Object().Position().xy());
    }
    std::ranges::sort(closed, {}, [=](Vec2 door) { return Distance(from, door) - (goal == door ? Way::Persistence : 0); });
    const auto findFrom = [&](Vec2 place) { return std::ranges::find_if(closed, [place](Vec2 door) { return Way::IsOpen(place, door); }); };
    const auto nearest = findFrom(from);
    return nearest != closed.end() ? *nearest : FindDoorTo(from, doors, [&](Vec2 place) { return findFrom(place) != closed.end(); });
}
