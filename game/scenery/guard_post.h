#pragma once

#include "engine/scene/component.h"
#include "game/kinds/equipment.h"
#include "game/kinds/items.h"

namespace Korvane {
/// Where a guard begins, and what he does there.
class StealthEnemySpawnPoint : public Component {
public:
    // Set by the level.
    Equipment m_Weapon = Equipment::Weapon_Glock17;
    bool m_LookingLeft = true;
    std::vector<float> m_PatrolPoints;    // along the ground, from here; none: he stands
};
}
