#pragma once

#include "engine/scene/scene_object.h"

namespace Korvane {
class PerkBadges;
}

/// A small box for each perk, with its name, level and tier, in this many columns. `grid` grows with them.
Ref<Korvane::PerkBadges> AddPerkBadges(SceneObject& grid, int columns);
