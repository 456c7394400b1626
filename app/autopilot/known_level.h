#pragma once

#include "app/autopilot/sight.h"
#include "engine/scene/scene_object.h"

#include <functional>

/// The doors, stalls and cabinets of a level as he saw them last: he finds back to them. Where a door leads, he knows when he
/// has been through it.
class KnownLevel {
public:
    void Remember(const Sight& sight);

    /// The components of a class that they have.
    template <class Kind>
    std::vector<Ref<Kind>> FindAll() const
    {
        return Find<Kind>([](const Place&) { return true; });
    }
    /// Stalls and cabinets that serve him at that time, in real seconds.
    template <class Kind>
    std::vector<Ref<Kind>> FindServing(double time) const
    {
        return Find<Kind>([time](const Place& place) { return place.ServesFrom <= time; });
    }
    /// Building sites where something stands.
    template <class Kind>
    std::vector<Ref<Kind>> FindBuiltUp() const
    {
        return Find<Kind>(&Place::IsBuiltUp);
    }

    bool HasDoors() const;
    /// Whether a door that leads elsewhere is here.
    bool IsDoor(Vec2 place) const;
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
    struct Place : Sight::Place {
        std::optional<Vec2> Exit;    // of a door
    };

    template <class Kind>
    std::vector<Ref<Kind>> Find(const auto& isWanted) const
    {
        std::vector<Ref<Kind>> found;
        for (const auto& place : m_Places) {
            if (const auto kind = place.What && place.What->IsActive() ? place.What->Get<Kind>() : nullptr; kind && std::invoke(isWanted, place))
                found.push_back(kind);
        }
        return found;
    }
    struct End {
        Vec2 SeenFrom;
        bool IsLeft;
    };
    bool KnowsEnd(Vec2 from, bool isLeft) const;
    void LearnExit(Vec2 from, Vec2 to);
    std::vector<const Place*> FindDoors() const;
    const Place* FindDoor(Vec2 place) const;
    std::optional<Vec2> FindDoorTo(Vec2 from, const std::function<bool(Vec2 place)>& isThere) const;
    std::optional<Vec2> FindWayToOne(Vec2 from, const std::vector<Vec2>& doors) const;

    std::vector<Place> m_Places;
    std::vector<End> m_Ends;
    Vec2 m_Me;
};
