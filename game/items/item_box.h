#pragma once

#include "engine/core/event.h"
#include "engine/scene/component.h"
#include "engine/sound/sound.h"
#include "game/kinds/item_drop_info.h"
#include "game/kinds/pooled_object.h"

#include <vector>

namespace Korvane::Events {
using ItemDropEvent = Event<SceneObject&>;
}

namespace Korvane::Item {
/// A crate that opens when the local player comes close. It drops one item, chosen at random from a list.
class ItemBox : public Component, public IPooledObject {
public:
    std::vector<ItemDropInfo> m_ItemDropInfoList;    // set by the code that places the box
    float m_DestroyDistance = 1;                     // units; the box opens when a player is this close
    Sound m_OpeningSound;

    /// Opens the box: drops one item and removes the box.
    void GenerateItem();
    Events::ItemDropEvent& OnItemDropped() { return m_OnItemDropped; }

    void OnPooledObjectBeforeActive() override;

protected:
    virtual bool IsPlayerNear() const;
    virtual SceneObject& CreateItem(const std::string& name) const;
    virtual void RemoveBox();

private:
    void OnFrame() override;
    std::string ChooseItem() const;

    bool m_ItemGenerated = false;
    Events::ItemDropEvent m_OnItemDropped;
};
}
