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
/// A crate that bursts open when the player comes close, and leaves one thing out of several.
class ItemBox : public Component, public IPooledObject {
public:
    std::vector<ItemDropInfo> m_ItemDropInfoList;    // set by whoever puts it there
    float m_DestroyDistance = 1;                     // units
    Sound m_OpeningSound;

    void GenerateItem();
    Events::ItemDropEvent& OnItemDropped() { return m_OnItemDropped; }

    void OnPooledObjectBeforeActive() override;

protected:
    virtual bool IsReached() const;
    virtual SceneObject& CreateItem(const std::string& name) const;
    virtual void Return();

private:
    void OnFrame() override;
    std::string ChooseItem() const;

    bool m_ItemGenerated = false;
    Events::ItemDropEvent m_OnItemDropped;
};
}
