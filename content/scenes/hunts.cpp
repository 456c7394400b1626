// The scenes of the modes in which the players have to kill certain enemies.

#include "content/scenes/battle.h"
#include "content/screens/mode_displays.h"
#include "game/modes/arena/public_enemy.h"
#include "game/modes/arena/public_termination.h"
#include "game/modes/arena/termination.h"

namespace Korvane {
namespace {
const SceneContent TerminationScene("Termination", [](SceneBuilder& scene) {
    Battle battle(scene, "termination");
    const auto mode = battle.Managers.Add<Termination>();
    battle.AddMatch(scene, *mode);
    battle.AddPool("EnemyTerminator", 1);
    mode->m_TerminatorSpawnPoint = scene.GetOnly("TerminatorSpawnPoint");
    mode->m_TargetDisplay = AddTargetDisplay(scene);
});

/// Registers the scene of a mode in which the players hunt "enemy players": very tough bots that look like players.
template <class Mode>
SceneContent HuntScene(const char* sceneName, const char* level)
{
    return SceneContent(sceneName, [=](SceneBuilder& scene) {
        Battle battle(scene, level);
        const auto mode = battle.Managers.Add<Mode>();
        battle.AddMatch(scene, *mode);
        mode->m_EnemyPlayerSpawns = scene.All("EnemyPlayerSpawnPoint");
    });
}
const SceneContent Hunts[] = {
    HuntScene<PublicEnemy>("PublicEnemy", "public_enemy"),
    HuntScene<PublicTermination>("PublicTermination", "public_termination"),
};
}
}
