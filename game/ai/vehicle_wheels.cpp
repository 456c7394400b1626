#include "game/ai/vehicle_wheels.h"

#include "engine/core/time.h"
#include "game/player/player_camera_controller.h"

namespace Korvane {
void VehicleWheels::Roll(bool rotate, bool backwards)
{
    const float change = m_WheelRotateSpeed * (rotate ? 1 : -2) * Time::Delta();
    m_CurrentWheelRotatingSpeed = std::clamp(m_CurrentWheelRotatingSpeed + change, 0.0f, m_MaxWheelRotateSpeed);
    const float degrees = m_CurrentWheelRotatingSpeed * Time::Delta() * (backwards ? 1 : -1);
    for (const auto& wheel : m_Wheels)
        wheel->SetLocalRotation(wheel->LocalRotation() * Turn{degrees});
    const float share = m_CurrentWheelRotatingSpeed / m_MaxWheelRotateSpeed;
    if (m_Dust)
        m_Dust->m_Style.Rate = m_DustRate * share;
    PlayerCameraController::Instance().Tremble(Object().Position(), m_Tremble * share);
}
}
