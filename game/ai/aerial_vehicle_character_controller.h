#pragma once

#include "game/ai/vehicle_base.h"

namespace Korvane {
/// The players' gunship. It hovers above the player whose machine decides, and flies away when it has nothing left to fire.
class AerialVehicleCharacterController : public VehicleBase, public AI::IMovable {
public:
    float m_MoveSpeed = 0.2f, m_FloatSpeed = 0.2f;                         // tenths of units a second
    Ref<SceneObject> m_RotateRoot;                                         // leans into the flight; none: it doesn't
    float m_MaxRotateAngle = 5, m_MaxBackRotateAngle = -20;                // degrees
    float m_HoverHorizontalThreshold = 5, m_HoverVerticalThreshold = 7;    // units from the player
    float m_ReturnYPosition = 20;                                          // units above the player at which it is gone

    void SetMoveSpeed(float speed) override { m_MoveSpeed = speed; }
    void Retreat() { m_Retreat = true; }
    /// It flew away; nobody shot it down.
    Event<>& OnLeft() { return m_OnLeft; }

    void WriteState(StateWriter& state) override;
    void ReadState(StateReader& state) override;

private:
    void OnCreate() override;
    void OnReinitialize() override;
    void OnFrame() override;
    void OnPhysicsStep() override;
    void OnWeaponPickUp(Weapon::WeaponBase& weapon) override;
    float AimHeight() const override { return 2; }
    void ShowEnd() override;

    Vec2 ChooseVelocity() const;
    void Lean();
    void Leave();
    void ShowRounds(Weapon::WeaponBase& weapon);

    bool m_Retreat = false;
    float m_RotateAngle = 0;    // degrees
    Vec2 m_Movement;            // units a second
    Event<> m_OnLeft;
};
}
