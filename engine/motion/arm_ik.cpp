#include "engine/motion/arm_ik.h"

void ArmIK::OnLateFrame()
{
    if (!m_Goal || !m_Goal->IsActive() || !m_Arm.Upper || !m_Arm.Lower)
        return;
    PutHandAt(m_Arm, m_Goal->Position());
    if (m_Arm.Hand)
        m_Arm.Hand->SetRotation(m_Goal->Rotation());
}

/// Bends the arm so that its hand is at a point, or stretches it towards a point that is too far away.
void ArmIK::PutHandAt(const Arm& arm, Vec2 worldPoint)
{
    const auto* shoulderParent = arm.Upper->Parent();
    if (!shoulderParent)
        return;
    // The shoulder, the elbow and the hand form a triangle whose three sides are known. The law of cosines gives its angles.
    const float upper = arm.UpperLength, lower = arm.LowerLength;
    const Vec2 offset = shoulderParent->ToLocal(worldPoint) - arm.Upper->LocalPosition();
    // The distance from the shoulder to the hand. `Margin` keeps the arm from being completely stretched or folded.
    constexpr float Margin = 0.001f;    // units
    const float distance = std::clamp(offset.Length(), std::abs(upper - lower) + Margin, upper + lower - Margin);
    const float shoulderAngle = std::acos((distance * distance + upper * upper - lower * lower) / (2 * distance * upper));
    const float elbowAngle = std::acos((upper * upper + lower * lower - distance * distance) / (2 * upper * lower));
    const float direction = std::atan2(offset.x, -offset.y);    // radians; 0 is straight down, positive angles are towards +x
    // `Bend` is 1 if the elbow of a hanging arm points backwards, and -1 if it points forwards.
    arm.Upper->SetLocalRotation(Turn{(direction - arm.Bend * shoulderAngle) * ToDegrees});
    arm.Lower->SetLocalRotation(Turn{arm.Bend * (Pi - elbowAngle) * ToDegrees});
}
