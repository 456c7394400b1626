#pragma once

#include "engine/scene/component.h"

#include <functional>

namespace Korvane {
class Shop;

/// Stands in a level where the master opens a shop that all players see, and is gone then.
class ShopCreator : public Component {
public:
    // Set by the level.
    std::string m_ShopName;                // its template
    std::function<void(Shop&)> m_SetUp;    // on the master

private:
    void OnStart() override { Start(CoCreate()); }
    Routine CoCreate();
};
}
