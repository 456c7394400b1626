#pragma once

#include "game/online/pose_follower.h"

namespace Korvane::Multiplayer {
/// Keeps the copies of an object where its owner has it.
class SyncTransform : public NetworkComponent {
public:
    bool m_SyncRotation = true;    // the same for every copy: it decides what the stream holds

    /// The other players' copies jump there. The caller has moved his own.
    void Teleport(Vec2 destination) { Send("TeleportInternal", To::Others, destination); }

    void WriteState(StateWriter& state) override;
    void ReadState(StateReader& state) override;

private:
    void OnCreate() override { Receive("TeleportInternal", &SyncTransform::TeleportInternal, From::Owner); }
    void OnFrame() override;
    void TeleportInternal(Vec2 destination) { m_Follower.Jump(Object(), destination); }

    PoseFollower m_Follower;
};
}
