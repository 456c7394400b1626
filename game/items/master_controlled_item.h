#pragma once

#include "engine/room/network_component.h"
#include "game/kinds/pooled_object.h"

namespace Korvane {
class PlayerController;

namespace Item {
/// An item that all players in the room share. The master gives it to the first player who comes close and can use it.
class MasterControlledItemBase : public NetworkComponent, public IPooledObject {
public:
    // Set in `content/templates`.
    float m_PickupDistance = 1;    // units
    bool m_AutoDestroy = false;
    float m_DestroyTime = 10;    // seconds until the item disappears; only counts with `m_AutoDestroy`

protected:
    void OnEnable() override;
    /// Gives the item to the player. Returns whether the player took it; if not, it stays on the ground.
    virtual bool OnPickup(PlayerController& player) = 0;

private:
    void OnFrame() override;
};
}
}
