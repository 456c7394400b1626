#include "game/online/sync_transform.h"

#include "game/online/position_extrapolator.h"

namespace Korvane::Multiplayer {
void SyncTransform::WriteState(StateWriter& state)
{
    state.Write(Object().Position());
    if (m_SyncRotation)
        state.Write(Object().Rotation());
}

void SyncTransform::ReadState(StateReader& state)
{
    auto position = state.Read<Vec2>();
    // Only the master corrects the position, because it decides which shots hit.
    if (const auto extrapolator = IsMaster() ? Get<PositionExtrapolator>() : nullptr)
        position = extrapolator->Extrapolate(position);
    m_Follower.SetTarget(Object(), position);
    if (m_SyncRotation)
        m_Follower.SetTarget(Object(), state.Read<Turn>());
}

void SyncTransform::OnFrame()
{
    if (!IsMine())
        m_Follower.MoveTowardsTarget(Object());
}
}
