#include "game/online/sync_transform.h"

namespace Korvane::Multiplayer {
void SyncTransform::WriteState(StateWriter& state)
{
    state.Write(Object().Position());
    if (m_SyncRotation)
        state.Write(Object().Rotation());
}

void SyncTransform::ReadState(StateReader& state)
{
    m_Follower.Read(Object(), state.Read<Vec2>());
    if (m_SyncRotation)
        m_Follower.Read(Object(), state.Read<Turn>());
}

void SyncTransform::OnFrame()
{
    if (!IsMine())
        m_Follower.Follow(Object());
}
}
