#pragma once

#include "game/ai/vehicle_base.h"

namespace Korvane {
class CharacterMovementController;
class VehicleWheels;

/// Base class of all vehicles that drive. The derived class decides where to.
class DrivingVehicle : public VehicleBase, public AI::IMovable {
public:
    float m_MoveSpeed = 0.2f;    // 1 is 10 units a second
    // Each vehicle adds a random offset between these two to its attack distance; in units.
    float m_MinRandomAttackDistanceOffset = -2.5f, m_MaxRandomAttackDistanceOffset = 0;

    void SetMoveSpeed(float speed) override { m_MoveSpeed = speed; }

    void WriteState(StateWriter& state) override;
    void ReadState(StateReader& state) override;

protected:
    void OnCreate() override;
    void OnInitialize() override;
    void OnFrame() override;
    void OnPhysicsStep() override;
    /// Returns the attack distance with this vehicle's random offset. Because of it, the vehicles of a column stop at different places.
    float ActualAttackDistance() const override { return m_Gunnery.m_AttackDistance + m_CalculatedAttackDistanceOffset; }

    /// Returns the speed for `CharacterMovementController::Move` in this physics step. Called on the master.
    virtual float ChooseSpeed() = 0;
    /// Whether the wheels should turn now. Called on the master, which sends the result to the other machines.
    virtual bool ShouldRotateWheels() const = 0;

    float m_Movement = 0;    // the last result of `ChooseSpeed`

private:
    Ref<CharacterMovementController> m_CharacterController;
    Ref<VehicleWheels> m_Wheels;
    bool m_RotateWheels = false;
    float m_CalculatedAttackDistanceOffset = 0;
};
}
