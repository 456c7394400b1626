#pragma once

#include "engine/core/math.h"
#include "engine/core/ref.h"
#include "game/kinds/damage_info.h"

#include <vector>

namespace Korvane {
class Health;
}

namespace Korvane::Weapon {
/// The damage of an explosion. Targets near the center take all of it, targets farther away less.
struct Blast {
    int AttackerViewID = 0;    // 0: nobody gets credit for the kills
    float Damage = 0;
    float Radius = 0;        // units
    uint32_t HitMask = 0;    // the layers of the targets
    Weapon::DamageType DamageType = Weapon::DamageType::Explosive;
    float ObstacleBonus = 0;    // obstacles take this much more damage, as a share of it

    /// Damages everything in the radius. Returns the targets: first those that the explosion has killed, then the survivors. Targets that
    /// died meanwhile by something else, such as a barrel that exploded too, aren't included.
    std::vector<Ref<Health>> DamageTargets(Vec2 center) const;
};

/// Returns the `ObstacleBonus` that the `BunkerBuster` skill gives the player who caused an explosion.
float BunkerBusterBonus(int attackerViewID);
}
