#pragma once

#include "engine/room/network_component.h"

namespace Korvane::Multiplayer {
/// Lets a copy glide to where the owner's object is: each pose that arrives is reached evenly, in a sixth of a second.
class PoseFollower {
public:
    void Read(const SceneObject& copy, Vec2 position);
    void Read(SceneObject& copy, Turn rotation);
    /// Stays there until the next pose arrives.
    void Jump(SceneObject& copy, Vec2 position);
    void Follow(SceneObject& copy) const;

private:
    Vec2 m_Position;
    Turn m_Rotation;
    // The gap when the pose arrived: units and degrees.
    float m_Distance = 0;
    float m_Angle = 0;
};
}
