#include "game/online/sync_transform.h"

#include "game/online/position_extrapolator.h"

namespace Korvane::Multiplayer {
void SyncTransform::WriteState(StateWriter& state)
{
    state.Write(Object().Position());
    if (m_SyncRotation)
        state.Write(Object().Rotation());
}

/// Receives the position and the rotation from the owner's machine. `m_Follower` then moves the object there smoothly.
void SyncTransform::ReadState(StateReader& state)
{
    auto position = state.Read<Vec2>();
    const auto extrapolator = Get<PositionExtrapolator>();    // only the players' characters have one
    if (IsMaster() && extrapolator)
        position = extrapolator->Extrapolate(position);    // the master decides which shots hit, so it needs the present position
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
