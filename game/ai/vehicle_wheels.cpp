#include "game/ai/vehicle_wheels.h"

#include "engine/core/time.h"
#include "game/player/player_camera_controller.h"

namespace Korvane {
/// Called in each frame. Turns the wheels, faster and faster while the vehicle drives, and slows them down when it stops. The dust and the
/// shaking of the camera get stronger with their speed.
void VehicleWheels::Roll(bool isDriving, bool backwards)
{
    const float acceleration = m_WheelRotateSpeed, braking = -2 * m_WheelRotateSpeed;
    const float speedChange = (isDriving ? acceleration : braking) * Time::Delta();
    m_CurrentWheelRotatingSpeed = std::clamp(m_CurrentWheelRotatingSpeed + speedChange, 0.0f, m_MaxWheelRotateSpeed);
    const float direction = backwards ? 1 : -1;    // wheels that roll forwards turn clockwise
    const float degrees = m_CurrentWheelRotatingSpeed * Time::Delta() * direction;
    for (const auto& wheel : m_Wheels)
        wheel->SetLocalRotation(wheel->LocalRotation() * Turn{degrees});
    const float speedShare = m_CurrentWheelRotatingSpeed / m_MaxWheelRotateSpeed;
    if (m_Dust)
        m_Dust->m_Style.Rate = m_DustRate * speedShare;
    PlayerCameraController::Instance().ShakeThisFrame(Object().Position(), m_CameraShake * speedShare);
}
}
