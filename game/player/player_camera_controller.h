#pragma once

#include "engine/drawing/camera.h"

namespace Korvane {
/// The battle's camera: it follows softly and shakes when something near shakes the player.
class PlayerCameraController : public Component {
public:
    static Ref<PlayerCameraController> Instance() { return s_Instance; }

    Ref<SceneObject> m_Target;
    Rect m_Limits{{-1e6f, -1e6f}, {1e6f, 1e6f}};    // of what may be seen

    void Shake(float amount, float seconds);
    void SmallExplosionShake(Vec2 position);
    void BigExplosionShake(Vec2 position);
    void GunShake(Vec2 position, float distance, float amount);

private:
    void OnCreate() override;
    void OnLateFrame() override;
    float Nearness(Vec2 position) const;

    inline static Ref<PlayerCameraController> s_Instance;
    Vec2 m_Velocity;    // of the following
    float m_ShakeAmount = 0;
    double m_ShakeEnd = 0;
};
}
