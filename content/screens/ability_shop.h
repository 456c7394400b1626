#pragma once

#include "engine/interface/area.h"

namespace Korvane {
class AbilityShop;

/// Adds the list in which the player buys abilities for the next match.
Ref<AbilityShop> AddAbilityShop(SceneObject& parent, AreaPlacement placement);
}
