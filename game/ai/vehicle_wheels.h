#pragma once

#include "engine/scene/component.h"

/// The wheels of a vehicle: they spin up while it drives, and run out when it stops.
class VehicleWheels : public Component {
public:
    // Set by the template.
    std::vector<Ref<SceneObject>> m_Wheels;
    float m_WheelRotateSpeed = 60;        // degrees a second, gained in each second
    float m_MaxWheelRotateSpeed = 120;    // degrees a second

    /// In each frame.
    void Turn(bool rotate, bool backwards = false);

private:
    float m_CurrentWheelRotatingSpeed = 0;    // degrees a second
};
