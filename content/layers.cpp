#include "engine/physics/layers.h"

namespace Korvane {
// Each row lists the layers with which the layer in its first column collides. Two layers collide if one of them lists the other.
// What shots hit doesn't depend on this table, but on the masks in `game/weapons/weapon_mask.h`.
static const LayerTable BattleLayers({
    {"Default", {"Default"}},
    {"Ground", {}},
    // Characters only collide with the ground and with walls, so they can run past each other.
    {"Player", {"Ground"}},
    {"Ally", {"Ground"}},
    {"Enemy", {"Ground"}},
    // Characters can walk through cover and explosive barrels. "Obstacle" is for cover: it stops the shots of enemies. "AllyObstacle" is
    // for barrels: it stops the shots of players and the rockets of their allies, but lets the bullets of their allies pass.
    {"Obstacle", {"Ground"}},
    {"AllyObstacle", {"Ground"}},
    {"AllyProjectile", {"Enemy", "Ground", "AllyObstacle"}},
    {"EnemyProjectile", {"Player", "Ally", "Obstacle", "Ground"}},
    // Objects that fall to the ground: items, weapons, cartridge cases, corpses.
    {"Debris", {"Ground"}},
    // Triggers that notice characters, for example around something that players can use.
    {"Zone", {"Player", "Ally", "Enemy"}},
    // In stealth missions: "TakeDown" is the body of a guard, "Reach" the trigger with which a player notices a guard who
    // can be taken down.
    {"TakeDown", {"Reach"}},
    {"Reach", {}},
    // Walls that only stop players. Enemies and allies may come from behind them.
    {"PlayerStop", {"Player"}},
});
}
