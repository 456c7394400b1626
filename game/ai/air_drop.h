#pragma once

#include "engine/room/network_component.h"
#include "game/kinds/unit_interfaces.h"

class Animator;

namespace Korvane {
/// Lets a vehicle come by parachute. Whoever makes it high above its place calls `SetAirDrop`; until it has landed it
/// neither moves by itself nor fires.
class AirDrop : public NetworkComponent, public AI::IAirDroppable {
public:
    Ref<Animator> m_ParachuteAnimator;    // set by the template

    void SetAirDrop();
    /// At this height it has landed, ground or not.
    void SetAirDropTargetPosition(Vec2 position) { m_LandingHeight = position.y; }
    /// Shot down, it never lands.
    void End();
    bool AirDropping() const { return m_AirDropping; }
    Event<BaseCharacterController&>& OnGrounded() override { return m_OnGrounded; }

private:
    void OnCreate() override;
    void OnPhysicsStep() override;
    void Land();
    void SyncAirDrop();
    void SyncGrounded();

    bool m_AirDropping = false;
    float m_LandingHeight = 0;
    Event<BaseCharacterController&> m_OnGrounded;
};
}
