// The scenes of the arena modes.

#include "content/scenes/battle.h"
#include "game/kinds/modes.h"
#include "game/modes/arena/gun_game.h"

namespace Korvane {
namespace {
/// Registers the scene of a match in an arena. `Mode` is the class that implements the game mode.
template <class Mode>
SceneContent ArenaScene(const char* sceneName, const char* level, GameMode gameMode, ArenaRules rules = {})
{
    return SceneContent(sceneName, [=](SceneBuilder& scene) {
        Battle battle(scene, level);
        const auto mode = battle.Managers.Add<Mode>(gameMode, rules);
        battle.AddMatch(scene, *mode);
        const bool hasZombies = rules.EnemyPool == ArenaRules::ZombiePool;
        if (hasZombies)    // every battle already has a pool of soldiers
            battle.AddPool(rules.EnemyPool, 16);
    });
}

const SceneContent Arenas[] = {
    ArenaScene<KillCountMode>("Bodycount", "bodycount", GameMode::Bodycount),
    ArenaScene<KillCountMode>("EliteBodycount", "elite_bodycount", GameMode::EliteBodycount,
                              {.OnlySpecialUnits = true, .AmmoBoxFactor = 2}),
    ArenaScene<KillCountMode>("KillingField", "killing_field", GameMode::KillingField),
    // With `WaitsForLastDeath`, a phase begins only when all enemies of the previous phase are dead.
    ArenaScene<KillCountMode>("OnSlaught", "onslaught", GameMode::Onslaught, {.WaitsForLastDeath = true}),
    ArenaScene<GunGame>("GunGame", "gun_game", GameMode::GunGame, {.WaitsForLastDeath = true, .EnemiesDropWeapons = false}),
    ArenaScene<KillCountMode>("ZombieInvasion", "zombie_invasion", GameMode::ZombieInvasion,
                              {.EnemyPool = ArenaRules::ZombiePool, .RespawnTimeIgnoresSpawnSpeed = true}),
    ArenaScene<GunGame>("ZombieGunGame", "zombie_gun_game", GameMode::ZombieGunGame,
                        {.EnemyPool = ArenaRules::ZombiePool, .WaitsForLastDeath = true}),
};
}
}
