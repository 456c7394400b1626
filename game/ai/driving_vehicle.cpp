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
    if (IsMaster())    // other machines get the value in `ReadState`
        m_RotateWheels = IsReadyOnMaster() && ShouldRotateWheels();
    const bool rollsBackwards = !m_CanFlip && m_Movement < 0;    // the wheels of vehicles that can turn round only roll forwards
    m_Wheels->Roll(m_RotateWheels, rollsBackwards);
}

void DrivingVehicle::OnPhysicsStep()
{
    if (!IsReadyOnMaster())
        return;
    m_Movement = ChooseSpeed();
    m_CharacterController->Move(m_Movement);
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
