#pragma once

#include "app/autopilot/sight.h"
#include "engine/scene/scene_object.h"

#include <functional>

namespace Korvane {
/// What the autopilot remembers of the level: the doors, shops and cabinets that it has seen, where the doors lead, and from which sides
/// enemies came. Where a door leads is only known after the player has gone through it.
class KnownLevel {
    static constexpr float SamePositionTolerance = 0.1f;    // units

public:
    /// Adds what the player sees now. Must be called for each new sight.
    void Remember(const Sight& sight);

    /// Returns all known fixtures that have a component of the class `Kind`.
    template <class Kind>
    std::vector<Sight::Fixture> Find() const
    {
        std::vector<Sight::Fixture> found;
        for (const auto& known : m_Fixtures) {
            const auto& object = known.Seen.Object;
            if (object && object->IsActive() && object->Get<Kind>())
                found.push_back(known.Seen);
        }
        return found;
    }

    /// Whether the player has seen which weapons this shop sells.
    bool KnowsWeaponsOf(const SceneObject& weaponShop) const;

    /// A side of the level from which enemies have come.
    struct EnemySide {
        float Direction;    // -1: left, 1: right
        float FarthestX;    // the farthest position on this side where the player has seen an enemy
    };
    /// Returns the side from which the next enemies will probably come, or null if none is known. If they came from both sides, returns the
    /// one that is nearer to `fromX`.
    std::optional<EnemySide> FindEnemySide(float fromX) const;

    bool HasDoors() const;
    /// Whether there is a known door within `maxDistance` of the position.
    bool IsDoor(Vec2 position, float maxDistance = SamePositionTolerance) const;
    /// Whether this is the text of the interact button at a door.
    bool IsDoorText(const std::string& interactText) const;
    /// Returns where the door at this position leads, or null if the player hasn't gone through it.
    std::optional<Vec2> FindExit(Vec2 door) const;
    /// Returns where to walk first on the way from `from` to `to`: `to` itself, or a door on the way. If no way is known, returns a place
    /// where the player may find one.
    Vec2 GetFirstStep(Vec2 from, Vec2 to) const;
    /// Returns the nearest door that no player has opened, or the first door on the way to it. Returns null if no such door is known, or no
    /// way to one. A door at `currentGoal` counts as a little nearer.
    std::optional<Vec2> FindWayToClosedDoor(Vec2 from, std::optional<Vec2> currentGoal) const;

private:
    void RememberFixtures(const Sight& sight);
    void RememberWalls(const Sight& sight);
    void RememberEnemies(const Sight& sight);

    struct KnownFixture {
        Sight::Fixture Seen;               // as it was seen last
        std::optional<Vec2> Exit;          // only of a door: where it leads
        bool WasWeaponListSeen = false;    // only of a weapon shop

        Vec2 Position() const { return Seen.Object->Position(); }
    };
    /// A wall between floor and ceiling: the player can only get past it through a door.
    struct Wall {
        Vec2 SeenFrom;
        bool IsLeft;    // of `SeenFrom`
    };
    bool KnowsWall(Vec2 from, bool isLeft) const;
    void LearnExit(Vec2 from, Vec2 to);
    std::vector<const KnownFixture*> FindDoors() const;
    const KnownFixture* FindDoor(Vec2 position, float maxDistance = SamePositionTolerance) const;
    std::optional<Vec2> FindDoorOnWay(Vec2 from, const std::function<bool(Vec2 position)>& isGoalReachable) const;
    std::optional<Vec2> FindPossibleShortcut(Vec2 from, Vec2 door) const;
    std::optional<Vec2> FindUntriedDoor(Vec2 from, Vec2 to) const;
    std::optional<Vec2> FindWayToAny(Vec2 from, const std::vector<Vec2>& doors) const;

    std::vector<KnownFixture> m_Fixtures;
    std::vector<Wall> m_Walls;
    std::optional<std::pair<float, float>> m_EnemyBounds;    // the leftmost and the rightmost x where the player has seen an enemy
    std::optional<float> m_StartX;                           // where the player was when the match began
    Vec2 m_PlayerPosition;                                   // in the last sight
};
}
