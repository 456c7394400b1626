#pragma once

#include "game/ai/driving_vehicle.h"

namespace Korvane {
/// A car or a tank that drives towards the closest opponent until it is in range, and drives back from an opponent that is too close.
class VehicleCharacterController : public DrivingVehicle {
public:
    bool m_KeepDistanceFromTargetInEngaging = true;    // whether the vehicle drives back from an opponent that is too close
    float m_MinimumEngagingDistance = 4;               // units; a nearer opponent is too close
    float m_EngagingBackwardSpeed = 0.2f;              // 1 is 10 units a second

private:
    float ActualAttackDistance() const override;
    float ChooseSpeed() override;
    bool ShouldRotateWheels() const override;
    float GetWantedSpeed() const;
};
}
