#pragma once

#include "game/ai/driving_vehicle.h"

namespace Korvane {
/// A vehicle that follows a character or another vehicle, and fires at opponents in range. It never turns round; only its gun does.
class VehicleFollowingCharacterController : public DrivingVehicle {
public:
    float m_FollowDistance = 2;    // units; the vehicle drives when it is farther than this from its position beside the followed object
    float m_PositionOffset = 0;    // units from the followed object to that position; negative: to the left

    /// Sets the object to follow, which needs a `Health`. With null, the vehicle stays where it is.
    void SetFollowingTarget(SceneObject* target);

private:
    float ChooseSpeed() override;
    bool ShouldRotateWheels() const override { return m_Movement != 0; }

    Ref<SceneObject> m_FollowTarget;
    float m_RandomPositionOffset = 0;    // added to `m_PositionOffset`; chosen at random each time the vehicle starts to drive
    bool m_WasStopped = false;           // whether the vehicle was at its position in the last physics step
};
}
