#pragma once

#include "game/ai/vehicle_base.h"

namespace Korvane {
class CharacterMovementController;
class VehicleWheels;

/// What drives on wheels or tracks. Where to is the matter of its class.
class DrivingVehicle : public VehicleBase, public AI::IMovable {
public:
    float m_MoveSpeed = 0.2f;    // as `CharacterMovementController::Move` takes it
    float m_MinRandomAttackDistanceOffset = -2.5f, m_MaxRandomAttackDistanceOffset = 0;    // units

    void SetMoveSpeed(float speed) override { m_MoveSpeed = speed; }

    void WriteState(StateWriter& state) override;
    void ReadState(StateReader& state) override;

protected:
    void OnCreate() override;
    void OnInitialize() override;
    void OnFrame() override;
    void OnPhysicsStep() override;
    /// No two of a column stop at the same line.
    float ActualAttackDistance() const override { return m_Gunnery.m_AttackDistance + m_CalculatedAttackDistanceOffset; }

    /// The speed that it wants in this physics step, to the right.
    virtual float ChooseMovement() = 0;
    /// Whether its wheels turn, as everybody sees it.
    virtual bool RotatesWheels() const = 0;

    float m_Movement = 0;    // the speed that it was given last

private:
    Ref<CharacterMovementController> m_CharacterController;
    Ref<VehicleWheels> m_Wheels;
    bool m_RotateWheels = false;
    float m_CalculatedAttackDistanceOffset = 0;
};
}
