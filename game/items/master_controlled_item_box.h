#pragma once

#include "game/items/item_box.h"

namespace Korvane::Item {
/// A crate that all players in the room share. The master opens it when a player's character, dead or alive, comes close.
class MasterControlledItemBox : public ItemBox {
public:
    void OnPooledObjectBeforeActive() override;

private:
    bool IsPlayerNear() const override;
    SceneObject& CreateItem(const std::string& name) const override;
    void RemoveBox() override;
};
}
