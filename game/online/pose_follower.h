#pragma once

#include "engine/room/network_component.h"

namespace Korvane::Multiplayer {
/// Moves this machine's copy of another player's object smoothly to the positions and rotations that arrive.
class PoseFollower {
public:
    // Call these when a position or a rotation has arrived.
    void SetTarget(const SceneObject& copy, Vec2 position);
    void SetTarget(SceneObject& copy, Turn rotation);
    /// Puts the copy at `position` immediately. It stays there until the next position arrives.
    void Teleport(SceneObject& copy, Vec2 position);
    /// Call it once in each frame.
    void MoveTowardsTarget(SceneObject& copy) const;

private:
    Vec2 m_TargetPosition;
    Turn m_TargetRotation;
    float m_WholeDistance = 0;    // units from the copy to the target position when that position arrived
    float m_WholeAngle = 0;       // degrees from the copy to the target rotation when that rotation arrived
};
}
