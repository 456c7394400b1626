#pragma once

#include "engine/scene/component.h"

/// Bends an arm so that its hand stays at a goal, such as the grip of a weapon (inverse kinematics). It does so after the
/// animators have moved the arm, and only while the goal is active. An arm without rotation hangs straight down.
class ArmIK : public Component {
public:
    struct Arm {
        Ref<SceneObject> Upper, Lower;      // the joints at the shoulder and at the elbow
        float UpperLength, LowerLength;     // units
        float Bend;                         // 1: the elbow of a hanging arm points backwards; -1: it points forwards
        Ref<SceneObject> Hand = nullptr;    // gets the rotation of the goal; may be null
    };

    ArmIK(Arm arm, Ref<SceneObject> goal) : m_Arm(std::move(arm)), m_Goal(std::move(goal)) {}

    /// Bends the arm so that its hand is at a point. If the point is too far away, stretches the arm towards it.
    static void PutHandAt(const Arm& arm, Vec2 worldPoint);

private:
    void OnLateFrame() override;

    Arm m_Arm;
    Ref<SceneObject> m_Goal;
};
