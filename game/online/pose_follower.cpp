#include "game/online/pose_follower.h"

#include "engine/core/time.h"

namespace Korvane::Multiplayer {
namespace {
/// Returns the smaller angle between two rotations, in degrees.
float AngleBetween(Turn a, Turn b) { return std::abs(std::remainder(b.Degrees - a.Degrees, 360.0f)); }
}

void PoseFollower::SetTarget(const SceneObject& copy, Vec2 position)
{
    m_TargetPosition = position;
    m_WholeDistance = Distance(copy.Position(), position);
}

void PoseFollower::SetTarget(SceneObject& copy, Turn rotation)
{
    // If the copy has to face the other side, `Lerp` mirrors it immediately, even with a share of 0. `MoveTowardsTarget` does the rotation.
    constexpr float NoRotation = 0;
    copy.SetRotation(Lerp(copy.Rotation(), rotation, NoRotation));
    m_TargetRotation = rotation;
    m_WholeAngle = AngleBetween(copy.Rotation(), rotation);
}

void PoseFollower::Teleport(SceneObject& copy, Vec2 position)
{
    copy.SetPosition(position);
    m_TargetPosition = position;
    m_WholeDistance = 0;
}

/// Moves and rotates the copy by the part of the way to its target that belongs to this frame.
void PoseFollower::MoveTowardsTarget(SceneObject& copy) const
{
    // The copy reaches each target in this time. The next target arrives earlier, so that a moving copy never stops in between.
    constexpr float MoveSeconds = 1 / 6.0f;
    constexpr float MaxFrameSeconds = 0.05f;    // longer frames count as this long, so that the copy doesn't jump
    // The share of the whole way that the copy covers in this frame.
    const float frameShare = std::min(Time::RealDelta(), MaxFrameSeconds) / MoveSeconds;

    const float distance = Distance(copy.Position(), m_TargetPosition);
    const float step = m_WholeDistance * frameShare;
    // `m_WholeDistance` is the distance to the target when the message with this target arrived. A copy that is farther away now was
    // moved by something else, such as the object pool. It stays where it is until the next message arrives.
    constexpr float Tolerance = 0.01f;    // units
    const bool wasMovedAway = distance > m_WholeDistance + Tolerance;
    if (step > 0 && distance > 0 && !wasMovedAway) {
        const bool arrives = distance <= step;
        copy.SetPosition(arrives ? m_TargetPosition : Lerp(copy.Position(), m_TargetPosition, step / distance));
    }

    const float angle = AngleBetween(copy.Rotation(), m_TargetRotation);
    const float angleStep = m_WholeAngle * frameShare;
    if (angleStep > 0 && angle > 0)
        copy.SetRotation(angle <= angleStep ? m_TargetRotation : Lerp(copy.Rotation(), m_TargetRotation, angleStep / angle));
}
}
