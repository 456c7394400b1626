#include "game/online/pose_follower.h"

#include "engine/core/time.h"

namespace Korvane::Multiplayer {
namespace {
/// Returns the smaller angle between two rotations, in degrees.
float AngleBetween(Turn a, Turn b) { return std::abs(std::remainder(b.Degrees - a.Degrees, 360.0f)); }

/// Returns the rotation, mirrored if `model` faces the other side.
Turn MirroredLike(Turn rotation, Turn model)
{
    const bool facesSameSide = rotation.IsMirrored == model.IsMirrored;
    return {facesSameSide ? rotation.Degrees : -rotation.Degrees, model.IsMirrored};
}
}

void PoseFollower::SetTarget(const SceneObject& copy, Vec2 position)
{
    m_TargetPosition = position;
    m_WholeDistance = Distance(copy.Position(), position);
}

void PoseFollower::SetTarget(SceneObject& copy, Turn rotation)
{
    copy.SetRotation(MirroredLike(copy.Rotation(), rotation));    // `MoveTowardsTarget` turns the copy in the next frames
    m_TargetRotation = rotation;
    m_WholeAngle = AngleBetween(copy.Rotation(), rotation);
}

void PoseFollower::Teleport(SceneObject& copy, Vec2 position)
{
    copy.SetPosition(position);
    m_TargetPosition = position;
    m_WholeDistance = 0;
}

/// Moves and rotates the copy towards its target, each frame by so much that the whole way takes `MoveSeconds`.
void PoseFollower::MoveTowardsTarget(SceneObject& copy) const
{
    constexpr float MoveSeconds = 1 / 6.0f;     // for the whole way; the next target arrives earlier, so a moving copy never stops
    constexpr float MaxFrameSeconds = 0.05f;    // longer frames count as this long, so that the copy doesn't jump
    const float shareOfWay = std::min(Time::RealDelta(), MaxFrameSeconds) / MoveSeconds;

    const float distanceLeft = Distance(copy.Position(), m_TargetPosition);
    const float step = m_WholeDistance * shareOfWay;
    constexpr float Tolerance = 0.01f;    // units
    // Something else, such as the object pool, may have moved the copy away. Then the copy stays there until the next target arrives.
    const bool wasMovedAway = distanceLeft > m_WholeDistance + Tolerance;
    if (step > 0 && distanceLeft > 0 && !wasMovedAway) {
        const bool reachesTarget = distanceLeft <= step;
        copy.SetPosition(reachesTarget ? m_TargetPosition : Lerp(copy.Position(), m_TargetPosition, step / distanceLeft));
    }

    const float angleLeft = AngleBetween(copy.Rotation(), m_TargetRotation);
    const float angleStep = m_WholeAngle * shareOfWay;
    if (angleStep > 0 && angleLeft > 0) {
        const bool reachesTarget = angleLeft <= angleStep;
        copy.SetRotation(reachesTarget ? m_TargetRotation : Lerp(copy.Rotation(), m_TargetRotation, angleStep / angleLeft));
    }
}
}
