#pragma once

#include "game/items/item_box.h"

namespace Korvane::Item {
/// A crate that all players share: the first who comes close, dead or alive, opens it for everybody. The master decides.
class MasterControlledItemBox : public ItemBox {
public:
    void OnPooledObjectBeforeActive() override;

private:
    bool IsReached() const override;
    SceneObject& CreateItem(const std::string& name) const override;
    void Return() override;
};
}
