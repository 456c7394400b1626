#pragma once

#include "game/online/pose_follower.h"

namespace Korvane::Multiplayer {
/// Sends the position and rotation of an object from its owner to the other players, whose copies follow.
class SyncTransform : public NetworkComponent {
public:
    bool m_SyncRotation = true;    // must be the same on all machines, because they expect the same values in the state

    /// Moves the copies on the other players' machines to `destination` immediately. The caller has to move the object on this machine.
    void Teleport(Vec2 destination) { Send("TeleportInternal", To::Others, destination); }

    void WriteState(StateWriter& state) override;
    void ReadState(StateReader& state) override;

private:
    void OnCreate() override { Receive("TeleportInternal", &SyncTransform::TeleportInternal, From::Owner); }
    void OnFrame() override;
    void TeleportInternal(Vec2 destination) { m_Follower.Teleport(Object(), destination); }

    PoseFollower m_Follower;
};
}
