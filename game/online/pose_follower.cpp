#include "game/online/pose_follower.h"

#include "engine/core/time.h"

namespace Korvane::Multiplayer {
namespace {
float AngleBetween(Turn a, Turn b) { return std::abs(std::remainder(b.Degrees - a.Degrees, 360.0f)); }
}

void PoseFollower::Read(const SceneObject& copy, Vec2 position)
{
    m_Position = position;
    m_Distance = Distance(copy.Position(), position);
}

void PoseFollower::Read(SceneObject& copy, Turn rotation)
{
    copy.SetRotation(Lerp(copy.Rotation(), rotation, 0));    // who turns round does so at once
    m_Rotation = rotation;
    m_Angle = AngleBetween(copy.Rotation(), rotation);
}

void PoseFollower::Jump(SceneObject& copy, Vec2 position)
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
        copy.SetRotation(angle <= turn ? m_Rotation : Lerp(copy.Rotation(), m_Rotation, turn / angle));
}
}
