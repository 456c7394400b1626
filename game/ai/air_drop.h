#pragma once

#include "engine/room/network_component.h"
#include "game/kinds/unit_interfaces.h"

class Animator;

namespace Korvane {
/// Lets a vehicle land with a parachute. To use it, spawn the vehicle in the air and call `SetAirDrop`. The vehicle neither drives nor
/// fires before it has landed.
class AirDrop : public NetworkComponent, public AI::IAirDroppable {
public:
    Ref<Animator> m_ParachuteAnimator;    // set in `content/templates`

    /// Opens the parachute. Only for the master.
    void SetAirDrop();
    /// Sets the height at which the vehicle counts as landed, even if there is no ground.
    void SetAirDropTargetPosition(Vec2 position) { m_LandingHeight = position.y; }
    /// Ends the flight. Called after the landing, or when the vehicle is destroyed in the air.
    void EndFlight();
    bool AirDropping() const { return m_AirDropping; }
    Event<BaseCharacterController&>& OnGrounded() override { return m_OnGrounded; }

private:
    void OnCreate() override;
    void OnPhysicsStep() override;
    void Land();
    void SyncAirDrop();
    void SyncGrounded();

    bool m_AirDropping = false;
    float m_LandingHeight = 0;    // y in the level
    Event<BaseCharacterController&> m_OnGrounded;
};
}
