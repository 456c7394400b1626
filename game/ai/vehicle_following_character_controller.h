#pragma once

#include "game/ai/driving_vehicle.h"

namespace Korvane {
/// A vehicle that keeps beside somebody and shoots at whoever comes near. It never turns round: only its gun does.
class VehicleFollowingCharacterController : public DrivingVehicle {
public:
    float m_FollowDistance = 2;    // units from its place at which it stops
    float m_PositionOffset = 0;    // units to the right of whom it follows

    /// Nobody: it stays where it is.
    void SetFollowingTarget(SceneObject* target);

private:
    float ChooseMovement() override;
    bool RotatesWheels() const override { return m_Movement != 0; }

    Ref<SceneObject> m_FollowTarget;
    float m_RandomPositionOffset = 0;    // units, another one after each stop
    bool m_WasStopped = false;
};
}
