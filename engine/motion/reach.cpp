#include "engine/motion/reach.h"

#include "engine/scene/scene_object.h"

void Reach(SceneObject& upper, SceneObject& lower, float upperLength, float lowerLength, Vec2 point, float bend)
{
    if (!upper.Parent())
        return;
    const Vec2 offset = upper.Parent()->ToLocal(point) - upper.LocalPosition().xy();
    const float distance = std::clamp(offset.Length(), std::abs(upperLength - lowerLength) + 0.001f,
                                      upperLength + lowerLength - 0.001f);
    // The angle at the shoulder between the line to the point and the upper limb, and the one at the elbow.
    const float shoulder = std::acos((distance * distance + upperLength * upperLength - lowerLength * lowerLength) /
                                     (2 * distance * upperLength));
    const float elbow = std::acos((upperLength * upperLength + lowerLength * lowerLength - distance * distance) /
                                  (2 * upperLength * lowerLength));
    const float towards = std::atan2(offset.x, -offset.y);    // 0 is down, where limbs hang
    upper.SetLocalRotation(Quat::Turn((towards - bend * shoulder) * ToDegrees));
    lower.SetLocalRotation(Quat::Turn(bend * (Pi - elbow) * ToDegrees));
}
