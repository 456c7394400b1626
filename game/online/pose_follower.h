#pragma once

#include "engine/room/network_component.h"

namespace Korvane::Multiplayer {
/// Moves the copy of another player's object smoothly to each position and rotation that arrives.
class PoseFollower {
public:
    // Call these when a position or a rotation has arrived.
    void SetTarget(const SceneObject& copy, Vec2 position);
    void SetTarget(SceneObject& copy, Turn rotation);
    /// Moves the copy there at once. It stays there until the next position arrives.
    void Teleport(SceneObject& copy, Vec2 position);
    /// Call it in each frame.
    void MoveTowardsTarget(SceneObject& copy) const;

private:
    Vec2 m_TargetPosition;
    Turn m_TargetRotation;
    // How far the copy was from the target when that arrived, in units and degrees.
    float m_DistanceOnArrival = 0;
    float m_AngleOnArrival = 0;
};
}
