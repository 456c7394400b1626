#pragma once

#include "game/ai/driving_vehicle.h"

namespace Korvane {
/// A car or a tank that goes for the closest opponent: it stops where it can hit him, and backs off from who comes near.
class VehicleCharacterController : public DrivingVehicle {
public:
    bool m_KeepDistanceFromTargetInEngaging = true;
    float m_MinimumEngagingDistance = 4;    // units
    float m_EngagingBackwardSpeed = 0.2f;

private:
    float ActualAttackDistance() const override;
    float ChooseMovement() override;
    bool RotatesWheels() const override;
    float GetWantedMovement() const;
};
}
