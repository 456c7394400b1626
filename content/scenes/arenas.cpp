// The arenas: a mode each, in a place and on a level of its own.

#include "content/scenes/battle.h"
#include "game/modes/arena/gun_game.h"
#include "game/modes/arena/kill_count_modes.h"

using namespace Korvane;

namespace {
template <class Mode>
SceneContent Arena(const char* sceneName, const char* level)
{
    return SceneContent(sceneName, [=](SceneBuilder& scene) {
        Battle battle(scene, level);
        battle.AddMatch(scene, *battle.Managers.Add<Mode>());
        if constexpr (std::is_same_v<Mode, ZombieInvasion> || std::is_same_v<Mode, ZombieGunGame>)
            battle.AddUnits("EnemyZombie", 16);
    });
}

const SceneContent Arenas[] = {
    Arena<Bodycount>("Bodycount", "bodycount"),
    Arena<Onslaught>("OnSlaught", "onslaught"),
    Arena<EliteBodycount>("EliteBodycount", "elite_bodycount"),
    Arena<KillingField>("KillingField", "killing_field"),
    Arena<GunGame>("GunGame", "gun_game"),
    Arena<ZombieInvasion>("ZombieInvasion", "zombie_invasion"),
    Arena<ZombieGunGame>("ZombieGunGame", "zombie_gun_game"),
};
}
