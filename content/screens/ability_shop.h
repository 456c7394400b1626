#pragma once

#include "engine/interface/area.h"

namespace Korvane {
class AbilityShop;

/// The list of helps for one battle, each with its two prices.
Ref<AbilityShop> AddAbilityShop(SceneObject& on, Spot spot);
}
