#pragma once

#include "engine/core/math.h"
#include "engine/core/ref.h"
#include "game/kinds/damage_info.h"

#include <vector>

namespace Korvane {
class Health;
}

namespace Korvane::Weapon {
/// What an explosion does to those around it: all of its damage near the centre, less towards the rim.
struct Blast {
    int AttackerViewID = 0;    // 0: nobody
    float Damage = 0;
    float Radius = 0;    // units
    uint32_t HitMask = 0;
    Weapon::DamageType DamageType = Weapon::DamageType::Explosive;
    float ObstacleBonus = 0;    // share of the damage that obstacles take besides

    /// Returns whom it killed, and then who survived it and whatever it set off.
    std::vector<Ref<Health>> Hurt(Vec2 center) const;
};

/// What the player whose blast it is has learned about breaking cover, as a share of the damage.
float BunkerBusterBonus(int attackerViewID);
}
