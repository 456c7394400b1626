#include "game/online/pose_follower.h"

#include "engine/core/time.h"

namespace Korvane::Multiplayer {
namespace {
float AngleBetween(Turn a, Turn b) { return std::abs(std::remainder(b.Degrees - a.Degrees, 360.0f)); }
}

void PoseFollower::SetTarget(const SceneObject& copy, Vec2 position)
{
    m_TargetPosition = position;
    m_DistanceOnArrival = Distance(copy.Position(), position);
}

void PoseFollower::SetTarget(SceneObject& copy, Turn rotation)
{
    copy.SetRotation(Lerp(copy.Rotation(), rotation, 0));    // mirrors the copy at once if it has to face the other side
    m_TargetRotation = rotation;
    m_AngleOnArrival = AngleBetween(copy.Rotation(), rotation);
}

void PoseFollower::Teleport(SceneObject& copy, Vec2 position)
{
    copy.SetPosition(position);
    m_TargetPosition = position;
    m_DistanceOnArrival = 0;
}

void PoseFollower::MoveTowardsTarget(SceneObject& copy) const
{
    // The copy reaches a target in this time. The next one arrives earlier, so a moving copy never stops in between.
    constexpr float GlideSeconds = 1 / 6.0f;
    constexpr float LongestFrame = 0.05f;    // seconds; longer frames count as this long, so that the copy doesn't jump
    const float share = std::min(Time::RealDelta(), LongestFrame) / GlideSeconds;

    // A copy that is farther away than on arrival was moved by something else, such as the object pool. It stays there
    // until the next position arrives.
    constexpr float Tolerance = 0.01f;    // units
    const float distance = Distance(copy.Position(), m_TargetPosition), step = m_DistanceOnArrival * share;
    if (step > 0 && distance > 0 && distance <= m_DistanceOnArrival + Tolerance)
        copy.SetPosition(distance <= step ? m_TargetPosition : Lerp(copy.Position(), m_TargetPosition, step / distance));

    const float angle = AngleBetween(copy.Rotation(), m_TargetRotation), turn = m_AngleOnArrival * share;
    if (turn > 0 && angle > 0)
        copy.SetRotation(angle <= turn ? m_TargetRotation : Lerp(copy.Rotation(), m_TargetRotation, turn / angle));
}
}
