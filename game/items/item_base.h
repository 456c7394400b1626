#pragma once

#include "engine/core/event.h"
#include "engine/scene/component.h"
#include "game/kinds/pooled_object.h"

#include <string>

namespace Korvane {
namespace Item {
class ItemBase;
}
namespace Events {
using ItemEvent = Event<Item::ItemBase&>;
}

namespace Item {
/// A small thing that lies in the battle until the player walks over it. Each machine has its own copy for its own
/// player, so everybody gets his share.
class ItemBase : public Component, public IPooledObject {
public:
    // Set by the template.
    std::string m_ItemName;
    float m_PickupDistance = 1;    // units
    bool m_AutoDestroy = false;
    float m_DestroyTime = 10;      // seconds

    /// Gives the player what it holds. False leaves it where it is.
    virtual bool OnPickup() { return true; }

    void OnPooledObjectBeforeActive() override;

private:
    void OnFrame() override;

    bool m_Destroyed = false;
};
}
}
