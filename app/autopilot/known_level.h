#pragma once

#include "app/autopilot/sight.h"
#include "engine/scene/scene_object.h"

/// The doors, stalls and cabinets of a level that he has seen: he finds back to them, and through them. Where a door leads
/// and what a stall asks, he knows from then on, as somebody who has played here before.
class KnownLevel {
public:
    void Remember(const Sight& sight);

    /// The components of a class that they have.
    template <class Kind>
    std::vector<Ref<Kind>> FindAll() const
    {
        std::vector<Ref<Kind>> found;
        for (const auto& place : m_Places) {
            if (const auto kind = place && place->IsActive() ? place->Get<Kind>() : nullptr)
                found.push_back(kind);
        }
        return found;
    }

    bool HasDoors() const;
    /// Whether a door that leads elsewhere is here.
    bool IsDoor(Vec2 place) const;
    /// Whether a button with this text leads through a door.
    bool IsDoor(const std::string& offer) const;
    /// Where one comes out who goes through the door that is here.
    std::optional<Vec2> FindExit(Vec2 door) const;
    /// Where to walk first: there, or to the first of the doors that lead there.
    Vec2 FirstStep(Vec2 from, Vec2 to) const;
    /// The nearest door that nobody has opened yet, or the one through which he gets to such a door; none if all stand open.
    /// `goal` is where he is on his way to.
    std::optional<Vec2> FindClosedDoor(Vec2 from, std::optional<Vec2> goal) const;

private:
    std::vector<Ref<SceneObject>> m_Places;
};
