#pragma once

#include "engine/drawing/particles.h"

namespace Korvane {
/// The wheels of a vehicle: they spin up while it drives, and run out when it stops. Whoever stands near sees the dust and
/// feels the weight.
class VehicleWheels : public Component {
public:
    // Set by the template.
    std::vector<Ref<SceneObject>> m_Wheels;
    float m_WheelRotateSpeed = 60;        // degrees a second, gained in each second
    float m_MaxWheelRotateSpeed = 120;    // degrees a second
    Ref<Particles> m_Dust;
    float m_DustRate = 0;    // clouds a second, at full speed
    float m_Tremble = 0;     // of the ground beside it, at full speed

    /// In each frame.
    void Roll(bool rotate, bool backwards = false);

private:
    float m_CurrentWheelRotatingSpeed = 0;    // degrees a second
};
}
