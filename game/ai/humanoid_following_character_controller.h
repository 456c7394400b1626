#pragma once

#include "game/ai/humanoid_walker_controller.h"

namespace Korvane {
/// A soldier who stays with somebody: escorts, and the squads of missions. He walks only to keep up, and shoots at who comes
/// into his range.
class HumanoidFollowingCharacterController : public HumanoidWalkerController {
public:
    HumanoidFollowingCharacterController();

    float m_FollowDistance = 2;    // units from his place at which he stops
    float m_PositionOffset = 0;    // of his place, to the right of whom he follows

    /// A character; none lets him stay where he is.
    void SetFollowingTarget(BaseCharacterController* target) { m_FollowTarget = target; }
    BaseCharacterController* FollowTarget() const { return m_FollowTarget.Get(); }
    void Teleport(Vec2 position) override;

private:
    void OnFrame() override;
    void OnPhysicsStep() override;
    void OnLateFrame() override;
    void KeepUp(float way, float distance);

    Ref<BaseCharacterController> m_FollowTarget;
    bool m_Sprinting = false;
    bool m_WasStopped = false;           // at his place
    float m_RandomPositionOffset = 0;    // he never stops twice at the same point
    bool m_WasFlipped = false;           // facing left
};
}
