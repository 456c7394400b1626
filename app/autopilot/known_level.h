#pragma once

#include "app/autopilot/sight.h"
#include "engine/scene/scene_object.h"

#include <functional>

namespace Korvane {
/// The doors, stalls and cabinets of a level as he saw them last: he finds back to them. Where a door leads, he knows when he
/// has been through it.
class KnownLevel {
    static constexpr float Here = 0.1f;    // units

public:
    void Remember(const Sight& sight);

    /// Those that are of a class.
    template <class Kind>
    std::vector<Sight::Fixture> Find() const
    {
        std::vector<Sight::Fixture> found;
        for (const auto& known : m_Known) {
            if (known.Seen.What && known.Seen.What->IsActive() && known.Seen.What->Get<Kind>())
                found.push_back(known.Seen);
        }
        return found;
    }

    /// Whether he has looked at what a rack sells.
    bool HasOpened(const SceneObject& rack) const;

    /// The farthest enemy whom he has seen on one side.
    struct Attack {
        float Place;    // x
        float Side;     // -1 to the left, 1 to the right
    };
    /// Where to await the next one: on the nearer of the sides from which they come. A side where he saw nobody far from where
    /// he began isn't one: they had only got past him.
    std::optional<Attack> FindAttack(float from) const;

    bool HasDoors() const;
    /// Whether a door that leads elsewhere is here, or so near.
    bool IsDoor(Vec2 place, float within = Here) const;
    /// Whether a button with this text leads through a door.
    bool IsDoor(const std::string& offer) const;
    /// Where one comes out who goes through the door that is here; none if he hasn't tried.
    std::optional<Vec2> FindExit(Vec2 door) const;
    /// Where to walk first: there, or to the first of the doors that lead there. If he doesn't know the way, he looks for doors,
    /// and tries the one that is nearest to the goal.
    Vec2 FirstStep(Vec2 from, Vec2 to) const;
    /// The nearest door that nobody has opened yet, or the one through which he gets to such a door; none if all stand open. He
    /// knows which do: all players go through together. `goal` is where he is on his way to.
    std::optional<Vec2> FindClosedDoor(Vec2 from, std::optional<Vec2> goal) const;

private:
    struct Known {
        Sight::Fixture Seen;
        std::optional<Vec2> Exit;    // of a door
        bool WasOpen = false;        // a rack

        Vec2 Place() const { return Seen.What->Position(); }
    };
    struct End {
        Vec2 SeenFrom;
        bool IsLeft;
    };
    bool KnowsEnd(Vec2 from, bool isLeft) const;
    void LearnExit(Vec2 from, Vec2 to);
    std::vector<const Known*> FindDoors() const;
    const Known* FindDoor(Vec2 place, float within = Here) const;
    std::optional<Vec2> FindDoorTo(Vec2 from, const std::function<bool(Vec2 place)>& isThere) const;
    /// A door that he hasn't tried and that lies much nearer than the one he knows to lead there.
    std::optional<Vec2> FindShortCut(Vec2 from, Vec2 door) const;
    std::optional<Vec2> FindWayToOne(Vec2 from, const std::vector<Vec2>& doors) const;

    std::vector<Known> m_Known;
    std::vector<End> m_Ends;
    std::optional<std::pair<float, float>> m_Attacked;    // x, to the left and to the right
    std::optional<float> m_Start;                         // x
    Vec2 m_Me;
};
}
