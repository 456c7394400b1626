#pragma once

#include "engine/scene/component.h"

#include <functional>

namespace Korvane {
class Shop;

/// Marks where a level has a shop. When the match begins, the master creates the shop for all players and the marker removes itself.
class ShopCreator : public Component {
public:
    // Set by the level.
    std::string m_ShopName;                // name of the shop's template in `content/templates`
    std::function<void(Shop&)> m_SetUp;    // called with the new shop, only on the master

private:
    void OnStart() override { Start(CoCreate()); }
    Routine CoCreate();
};
}
