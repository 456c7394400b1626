#pragma once

#include "engine/scene/scene_object.h"

namespace Korvane {
class PerkBadges;

enum class PerkBadgeSize : uint8_t { Small /* in three columns */, WithIcon /* in two */ };

/// A box for each perk, with its name, level and tier. `grid` grows with them.
Ref<PerkBadges> AddPerkBadges(SceneObject& grid, PerkBadgeSize size);
}
