#include "app/autopilot/way.h"

#include "engine/physics/physics.h"
#include "engine/scene/scenes.h"
#include "game/scenery/transition.h"

#include <deque>

namespace {
constexpr float OverCover = 3.5f;        // units above the ground: over all that people hide behind, below all ceilings
constexpr float FloorHeight = 3;
constexpr float ShotHeight = 1.4f;       // of one who stands
constexpr float GateHeight = 1;
constexpr float StallReach = 0.8f;       // units: one at the gate is served from this side

struct Door {
    Vec2 Place, Exit;
    int Before = -1;    // the door through which one got here
    bool IsKnown = false;
};

/// Those that lead elsewhere.
std::vector<Ref<Korvane::Interaction::Transition>> FindDoors()
{
    auto doors = Scenes::FindAll<Korvane::Interaction::Transition>();
    std::erase_if(doors, [](const auto& door) { return !door->m_Destination; });
    return doors;
}

/// The last bit of the way doesn't count.
bool IsBlocked(Vec2 from, Vec2 to, float height, uint32_t layers, float reach = 0)
{
    const float way = to.x - from.x;
    return Physics::Ray(from + Vec2{0, height}, {way < 0 ? -1.0f : 1.0f, 0}, std::max(std::abs(way) - reach, 0.0f), layers).has_value();
}
}

bool Way::IsOpen(Vec2 from, Vec2 to)
{
    static const uint32_t walls = Layers::Mask("Ground");
    return std::abs(from.y - to.y) < FloorHeight && !IsBlocked(from, to, OverCover, walls);
}

bool Way::IsCovered(Vec2 from, Vec2 to)
{
    static const uint32_t cover = Layers::Mask({"Ground", "Obstacle"});
    return IsBlocked(from, to, ShotHeight, cover);
}

bool Way::IsWithinGates(Vec2 from, Vec2 stall)
{
    static const uint32_t gates = Layers::Mask("PlayerStop");
    return !IsBlocked(from, stall, GateHeight, gates, StallReach);
}

bool Way::IsDoor(Vec2 place)
{
    constexpr float same = 0.1f;    // units
    return std::ranges::any_of(FindDoors(), [=](const auto& door) { return Distance(door->Object().Position().xy(), place) < same; });
}

bool Way::IsDoor(const std::string& offer)
{
    return std::ranges::any_of(FindDoors(), [&](const auto& door) { return door->InteractMessage() == offer; });
}

namespace {
/// The first of the doors that lead to where this holds; none if none does.
std::optional<Vec2> FindDoorTo(Vec2 from, const auto& isThere)
{
    std::vector<Door> doors;
    for (const auto& door : FindDoors())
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

Vec2 Way::FirstStep(Vec2 from, Vec2 to)
{
    const auto isThere = [to](Vec2 place) { return IsOpen(place, to); };
    return isThere(from) ? to : FindDoorTo(from, isThere).value_or(to);
}

std::optional<Vec2> Way::FindClosedDoor(Vec2 from, std::optional<Vec2> goal)
{
    std::vector<Vec2> closed;
    for (const auto& door : FindDoors()) {
        const auto open = door->Object().Find("Open");
        if (open && !open->IsActive())
            closed.push_back(door->Object().Position().xy());
    }
    std::ranges::sort(closed, {}, [=](Vec2 door) { return Distance(from, door) - (goal == door ? Persistence : 0); });
    const auto findFrom = [&](Vec2 place) { return std::ranges::find_if(closed, [place](Vec2 door) { return IsOpen(place, door); }); };
    const auto nearest = findFrom(from);
    return nearest != closed.end() ? *nearest : FindDoorTo(from, [&](Vec2 place) { return findFrom(place) != closed.end(); });
}
