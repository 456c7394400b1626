#pragma once

#include "engine/room/network_component.h"
#include "game/kinds/pooled_object.h"

namespace Korvane {
class PlayerController;

namespace Item {
/// A thing that exists once for the whole room: the master gives it to the first player who comes close and can use it.
class MasterControlledItemBase : public NetworkComponent, public IPooledObject {
public:
    // Set by the template.
    float m_PickupDistance = 1;    // units
    bool m_AutoDestroy = false;
    float m_DestroyTime = 10;    // seconds

protected:
    void OnEnable() override;
    /// Gives the player what it holds. False leaves it where it is.
    virtual bool OnPickup(PlayerController& player) = 0;

private:
    void OnFrame() override;
};
}
}
