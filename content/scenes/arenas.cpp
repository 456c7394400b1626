// The arenas: a mode each, in a place and on a level of its own.

#include "content/scenes/battle.h"
#include "game/modes/arena/gun_game.h"
#include "game/modes/arena/kill_count_modes.h"

using namespace Korvane;

namespace {
template <class Mode>
SceneContent Arena(const char* sceneName, const char* place, const char* level, float width)
{
    return SceneContent(sceneName, [=](SceneBuilder& scene) {
        Battle battle(scene, width);
        battle.AddMatch(scene, *battle.Managers.Add<Mode>(), place, level);
        if constexpr (std::is_same_v<Mode, ZombieInvasion> || std::is_same_v<Mode, ZombieGunGame>)
            battle.AddUnits("EnemyZombie", 16);
    });
}

const SceneContent Arenas[] = {
    Arena<Bodycount>("Bodycount", "city", "bodycount", 48),
    Arena<Onslaught>("OnSlaught", "factory", "onslaught", 56),
    Arena<EliteBodycount>("EliteBodycount", "rooftop", "elite_bodycount", 44),
    Arena<KillingField>("KillingField", "bunkers", "killing_field", 60),
    Arena<GunGame>("GunGame", "harbour", "gun_game", 44),
    Arena<ZombieInvasion>("ZombieInvasion", "forest", "zombie_invasion", 56),
    Arena<ZombieGunGame>("ZombieGunGame", "factory", "zombie_gun_game", 50),
};
}
