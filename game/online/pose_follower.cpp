#include "game/online/pose_follower.h"

#include "engine/core/time.h"

namespace Korvane::Multiplayer {
namespace {
float AngleBetween(const Quat& a, const Quat& b)
{
    const float cosine = std::abs(a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w);
    return cosine > 0.999999f ? 0 : 2 * std::acos(std::min(cosine, 1.0f)) * ToDegrees;
}
}

void PoseFollower::Read(const SceneObject& copy, Vec3 position)
{
    m_Position = position;
    m_Distance = Distance(copy.Position(), position);
}

void PoseFollower::Read(const SceneObject& copy, Quat rotation)
{
    m_Rotation = rotation;
    m_Angle = AngleBetween(copy.Rotation(), rotation);
}

void PoseFollower::Jump(SceneObject& copy, Vec3 position)
{
    copy.SetPosition(position);
    m_Position = position;
    m_Distance = 0;
}

void PoseFollower::Follow(SceneObject& copy) const
{
    // With few frames a second copies would fall behind; after a long one they still glide.
    constexpr float UsualFrames = 60, LongestFrame = 0.05f;
    const float frames = std::min(Time::RealDelta(), LongestFrame) * UsualFrames;
    const float share = frames / static_cast<float>(RoomClient::Main().StatesPerSecond());
    const float gap = Distance(copy.Position(), m_Position), step = m_Distance * share;
    constexpr float Slack = 0.01f;    // units; who is farther off was put elsewhere, as by the pool, and waits there
    if (step > 0 && gap > 0 && gap <= m_Distance + Slack)
        copy.SetPosition(gap <= step ? m_Position : Lerp(copy.Position(), m_Position, step / gap));
    const float angle = AngleBetween(copy.Rotation(), m_Rotation), turn = m_Angle * share;
    if (turn > 0 && angle > 0)
        copy.SetRotation(angle <= turn ? m_Rotation : Slerp(copy.Rotation(), m_Rotation, turn / angle));
}
}
