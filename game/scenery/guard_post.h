#pragma once

#include "engine/scene/component.h"
#include "game/kinds/equipment.h"
#include "game/kinds/items.h"

namespace Korvane {
/// Marks where a guard of a stealth mission appears, and from where he patrols.
class StealthEnemySpawnPoint : public Component {
public:
    // Set by the level.
    Equipment m_Weapon = Equipment::Weapon_Glock17;
    bool m_LookingLeft = true;
    std::vector<float> m_PatrolPoints;    // x offsets from this point, in units; empty: the guard stands still
};
}
