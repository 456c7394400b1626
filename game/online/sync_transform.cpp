#include "game/online/sync_transform.h"

#include "game/online/foresight.h"

namespace Korvane::Multiplayer {
void SyncTransform::WriteState(StateWriter& state)
{
    state.Write(Object().Position());
    if (m_SyncRotation)
        state.Write(Object().Rotation());
}

void SyncTransform::ReadState(StateReader& state)
{
    const auto told = state.Read<Vec2>();
    const auto foresight = IsMaster() ? Get<Foresight>() : nullptr;
    m_Follower.Read(Object(), foresight ? foresight->Foresee(told) : told);
    if (m_SyncRotation)
        m_Follower.Read(Object(), state.Read<Turn>());
}

void SyncTransform::OnFrame()
{
    if (!IsMine())
        m_Follower.Follow(Object());
}
}
