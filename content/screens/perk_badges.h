#pragma once

#include "engine/scene/scene_object.h"

namespace Korvane {
class PerkBadges;

enum class PerkBadgeSize : uint8_t {
    Small,      // three columns, without icons
    WithIcon    // two columns
};

/// Makes `grid` a grid with a badge for each perk, which shows its name, level and tier. `grid` must not have an `Area` yet.
Ref<PerkBadges> AddPerkBadges(SceneObject& grid, PerkBadgeSize size);
}
