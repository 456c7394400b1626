// The arenas: a mode each, in a place and on a level of its own.

#include "content/scenes/battle.h"
#include "game/modes/arena/gun_game.h"
#include "game/modes/arena/kill_count_modes.h"

using namespace Korvane;

namespace {
template <class Mode>
SceneContent Arena(const char* sceneName, const char* level, float width)
{
    return SceneContent(sceneName, [=](SceneBuilder& scene) {
        Battle battle(scene, width);
        battle.AddMatch(scene, *battle.Managers.Add<Mode>(), level);
        if constexpr (std::is_same_v<Mode, ZombieInvasion> || std::is_same_v<Mode, ZombieGunGame>)
            battle.AddUnits("EnemyZombie", 16);
    });
}

const SceneContent Arenas[] = {
    Arena<Bodycount>("Bodycount", "bodycount", 48),
    Arena<Onslaught>("OnSlaught", "onslaught", 56),
    Arena<EliteBodycount>("EliteBodycount", "elite_bodycount", 44),
    Arena<KillingField>("KillingField", "killing_field", 60),
    Arena<GunGame>("GunGame", "gun_game", 44),
    Arena<ZombieInvasion>("ZombieInvasion", "zombie_invasion", 56),
    Arena<ZombieGunGame>("ZombieGunGame", "zombie_gun_game", 50),
};
}
