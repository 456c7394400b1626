#include "game/ai/driving_vehicle.h"

#include "engine/core/random.h"
#include "game/ai/vehicle_wheels.h"
#include "game/characters/character_movement_controller.h"

namespace Korvane {
void DrivingVehicle::OnCreate()
{
    VehicleBase::OnCreate();
    m_CharacterController = Get<CharacterMovementController>();
    m_Wheels = Get<VehicleWheels>();
}

void DrivingVehicle::OnInitialize()
{
    VehicleBase::OnInitialize();
    m_CalculatedAttackDistanceOffset = Random::Float(m_MinRandomAttackDistanceOffset, m_MaxRandomAttackDistanceOffset);
}

void DrivingVehicle::OnFrame()
{
    VehicleBase::OnFrame();
    if (IsMaster())
        m_RotateWheels = IsActing() && RotatesWheels();
    m_Wheels->Roll(m_RotateWheels, m_CanFlip ? false : m_Movement < 0);    // who can turn always drives ahead
}

void DrivingVehicle::OnPhysicsStep()
{
    if (!IsActing())
        return;
    m_Movement = ChooseMovement();
    m_CharacterController->Move(m_Movement, false);
}

void DrivingVehicle::WriteState(StateWriter& state)
{
    state.Write(m_RotateWheels);
    VehicleBase::WriteState(state);
}

void DrivingVehicle::ReadState(StateReader& state)
{
    m_RotateWheels = state.Read<bool>();
    VehicleBase::ReadState(state);
}
}
