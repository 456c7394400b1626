#pragma once

#include "engine/scene/component.h"
#include "game/kinds/pooled_object.h"

#include <string>

namespace Korvane::Item {
/// A small thing that lies in the battle until the player walks over it. Each machine has its own copy for its own
/// player, so everybody gets his share.
class ItemBase : public Component, public IPooledObject {
public:
    // Set by the template.
    float m_PickupDistance = 1;    // units
    bool m_AutoDestroy = false;
    float m_DestroyTime = 10;    // seconds

    /// Gives the player what it holds. False leaves it where it is.
    virtual bool OnPickup() { return true; }

    void OnPooledObjectBeforeActive() override;

private:
    void OnFrame() override;

    bool m_Destroyed = false;
};
}
