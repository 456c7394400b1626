#include "content/scenes/battle.h"
#include "content/screens/target_display.h"
#include "game/battle/in_game_pool_manager.h"
#include "game/modes/arena/termination.h"

using namespace Korvane;

namespace {
constexpr float Width = 64;    // units

const SceneContent Scene("Termination", [](SceneBuilder& scene) {
    Battle battle(scene, Width);
    const auto mode = battle.Managers.Add<Termination>();
    battle.AddMatch(scene, *mode, "snow", "termination");
    battle.Managers.Get<InGamePoolManager>()->m_PoolGroups.push_back({"EnemyTerminator", "", 1, 1});
    mode->m_TerminatorSpawnPoint = scene.All("TerminatorSpawnPoint").front();
    mode->m_TargetDisplay = AddTargetDisplay(scene);
});
}
