#pragma once

#include "engine/drawing/particles.h"

namespace Korvane {
/// Turns the wheels of a driving vehicle, raises dust behind them, and shakes the camera of nearby players. All this grows and fades with
/// the speed of the wheels.
class VehicleWheels : public Component {
public:
    // Set in `content/templates`.
    std::vector<Ref<SceneObject>> m_Wheels;
    float m_WheelRotateSpeed = 60;        // acceleration: degrees a second, gained in each second
    float m_MaxWheelRotateSpeed = 120;    // degrees a second
    Ref<Particles> m_Dust;
    float m_DustRate = 0;       // clouds of dust a second at full speed
    float m_CameraShake = 0;    // how much the camera shakes beside the vehicle at full speed; see `PlayerCameraController::ShakeThisFrame`

    /// Called in each frame. If `isDriving` is false, the wheels slow down until they stand.
    void Roll(bool isDriving, bool backwards = false);

private:
    float m_CurrentWheelRotatingSpeed = 0;    // degrees a second
};
}
