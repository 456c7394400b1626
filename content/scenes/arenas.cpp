// The arenas: each in a place and on a level of its own.

#include "content/scenes/battle.h"
#include "game/kinds/modes.h"
#include "game/modes/arena/gun_game.h"

namespace Korvane {
namespace {
template <class Mode>
SceneContent Arena(const char* sceneName, const char* level, GameMode mode, ArenaRules rules = {})
{
    return SceneContent(sceneName, [=](SceneBuilder& scene) {
        Battle battle(scene, level);
        battle.AddMatch(scene, *battle.Managers.Add<Mode>(mode, rules));
        if (rules.Enemy == ArenaRules::Zombie)
            battle.AddUnits(ArenaRules::Zombie, 16);
    });
}

const SceneContent Arenas[] = {
    // One stream of enemies whose weapons grow better; then the same of special units alone.
    Arena<KillCountMode>("Bodycount", "bodycount", GameMode::Bodycount),
    Arena<KillCountMode>("EliteBodycount", "elite_bodycount", GameMode::EliteBodycount, {.OnlySpecialUnits = true, .AmmoBoxFactor = 2}),
    // At full strength from the first minute on.
    Arena<KillCountMode>("KillingField", "killing_field", GameMode::KillingField),
    // Waves: each must be beaten before the next one comes.
    Arena<KillCountMode>("OnSlaught", "onslaught", GameMode::Onslaught, {.WaitsForLastDeath = true}),
    Arena<GunGame>("GunGame", "gun_game", GameMode::GunGame, {.WaitsForLastDeath = true, .EnemiesLeaveWeapons = false}),
    // The dead walk out of the doors, faster and tougher from phase to phase.
    Arena<KillCountMode>("ZombieInvasion", "zombie_invasion", GameMode::ZombieInvasion,
                         {.Enemy = ArenaRules::Zombie, .KeepsItsPace = true}),
    Arena<GunGame>("ZombieGunGame", "zombie_gun_game", GameMode::ZombieGunGame, {.Enemy = ArenaRules::Zombie, .WaitsForLastDeath = true}),
};
}
}
