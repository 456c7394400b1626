#pragma once

#include "engine/scene/component.h"
#include "game/kinds/pooled_object.h"

#include <string>

namespace Korvane::Item {
/// A pick-up that lies on the ground until the local player walks over it. Each machine has its own copy, so
/// each player can take one.
class ItemBase : public Component, public IPooledObject {
public:
    // Set in `content/templates`.
    float m_PickupDistance = 1;    // units
    bool m_AutoDestroy = false;
    float m_DestroyTime = 10;    // seconds until the item disappears; only counts with `m_AutoDestroy`

    /// Gives the item to the local player. Returns whether the player took it; if not, it stays on the ground.
    virtual bool OnPickup() { return true; }

    void OnPooledObjectBeforeActive() override;

private:
    void OnFrame() override;

    bool m_Destroyed = false;
};
}
