#pragma once

#include "engine/scene/component.h"

/// An arm of two joints whose hand follows a goal, after the animation has moved it. While the goal is inactive, the arm
/// moves as the clips say. Limbs hang down from their joints.
class Reach : public Component {
public:
    struct Arm {
        Ref<SceneObject> Upper, Lower;
        float UpperLength, LowerLength;     // units
        float Bend;                         // 1 or -1: the side to which the elbow goes
        Ref<SceneObject> Hand = nullptr;    // turned like the goal, with what it holds; may be none
    };

    Reach(Arm arm, Ref<SceneObject> goal) : m_Arm(std::move(arm)), m_Goal(std::move(goal)) {}

    /// Puts the hand there, or points it there if that is too far.
    static void Touch(const Arm& arm, Vec2 worldPoint);

private:
    void OnLateFrame() override;

    Arm m_Arm;
    Ref<SceneObject> m_Goal;
};
