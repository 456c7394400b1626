#pragma once

#include "game/ai/vehicle_base.h"

namespace Korvane {
/// The gunship that fights for the players. It hovers above the master's own player, and flies away when its ammo is used up. In this
/// class, "the player" is always the master's.
class AerialVehicleCharacterController : public VehicleBase, public AI::IMovable {
public:
    float m_MoveSpeed = 0.2f, m_FloatSpeed = 0.2f;    // horizontal and vertical speed; 1 is 10 units a second
    Ref<SceneObject> m_RotateRoot;                    // the part that tilts during the flight; may be null
    float m_MaxRotateAngle = 5;                       // tilt in degrees during a flight to the left
    float m_MaxBackRotateAngle = -20;                 // tilt in degrees during a flight to the right
    float m_HoverHorizontalThreshold = 5;             // units; the gunship flies towards a player who is farther away than this
    float m_HoverVerticalThreshold = 7;               // height above the player at which the gunship hovers, in units
    float m_ReturnYPosition = 20;                     // a gunship that flies away disappears at this height above the player, in units

    void SetMoveSpeed(float speed) override { m_MoveSpeed = speed; }
    void Retreat() { m_Retreat = true; }
    /// Raised when the gunship has flown away and disappears, but not when it is shot down.
    Event<>& OnLeft() { return m_OnLeft; }

    void WriteState(StateWriter& state) override;
    void ReadState(StateReader& state) override;

private:
    void OnCreate() override;
    void OnReinitialize() override;
    void OnFrame() override;
    void OnPhysicsStep() override;
    void OnWeaponPickUp(Weapon::WeaponBase& weapon) override;
    float AimHeight() const override { return 2; }    // units above the feet of the target
    void PlayDeathEffects() override;

    Vec2 GetWantedVelocity(Vec2 target) const;
    void ShowReceivedTilt();
    void UpdateTilt();
    void Despawn();
    void ShowAmmo(Weapon::WeaponBase& weapon);

    bool m_Retreat = false;
    float m_RotateAngle = 0;    // present tilt in degrees
    Vec2 m_Movement;            // present velocity in units a second
    Event<> m_OnLeft;
};
}
