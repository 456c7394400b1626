#include "engine/physics/layers.h"

namespace Korvane {
// Who bumps into whom. One of two rows naming the other is enough. What shots find is the masks' matter
// (game/weapons/weapon_mask.h).
static const LayerTable BattleLayers({
    {"Default", {"Default"}},
    {"Ground", {}},
    // Soldiers run past each other; only the ground and walls hold them.
    {"Player", {"Ground"}},
    {"Ally", {"Ground"}},
    {"Enemy", {"Ground"}},
    // Cover stands on the ground and lets everybody pass: it only stops shots.
    {"Obstacle", {"Ground"}},
    {"AllyObstacle", {"Ground"}},
    {"AllyProjectile", {"Enemy", "Ground", "AllyObstacle"}},
    {"EnemyProjectile", {"Player", "Ally", "Obstacle", "Ground"}},
    // Items, cases, gore and corpses fall and come to rest.
    {"Debris", {"Ground"}},
    // Zones that only feel who is in them.
    {"Zone", {"Player", "Ally", "Enemy"}},
    // Whom a player can overcome unseen, and his arms.
    {"TakeDown", {"Reach"}},
    {"Reach", {}},
    {"Shop", {}},
    // The end of the players' part of a level; the others come from beyond it.
    {"PlayerStop", {"Player"}},
});
}
