#pragma once

#include "game/ai/humanoid_walker_controller.h"

namespace Korvane {
/// An AI soldier who follows another character, for example an escort or a member of a mission's squad. He only walks to stay near that
/// character, and fires at opponents in range.
class HumanoidFollowingCharacterController : public HumanoidWalkerController {
public:
    HumanoidFollowingCharacterController();

    float m_FollowDistance = 2;    // units; the soldier walks when he is farther than this from his position beside the followed character
    float m_PositionOffset = 0;    // units from the followed character to that position; negative: to the left

    /// Sets the character to follow. With null, the soldier stays where he is.
    void SetFollowingTarget(BaseCharacterController* target) { m_FollowTarget = target; }
    BaseCharacterController* FollowTarget() const { return m_FollowTarget.Get(); }
    void Teleport(Vec2 position) override;

private:
    void OnFrame() override;
    void OnPhysicsStep() override;
    void OnLateFrame() override;
    void Stand();
    void MoveTo(Vec2 place);
    Ref<SceneObject> FindObjectToFace() const;

    Ref<BaseCharacterController> m_FollowTarget;
    bool m_Sprinting = false;
    bool m_WasStopped = false;           // whether the soldier stood in the last physics step
    float m_RandomPositionOffset = 0;    // added to `m_PositionOffset`; chosen at random each time he starts to walk
    bool m_WasFlipped = false;           // whether the soldier faces left, or will when he may turn again
};
}
