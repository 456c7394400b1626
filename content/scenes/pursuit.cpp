#include "game/modes/pursuit/pursuit.h"

#include "content/scenes/battle.h"
#include "content/screens/mode_displays.h"
#include "game/modes/framework/target_display.h"

namespace Korvane {
namespace {
const SceneContent PursuitScene("Pursuit", [](SceneBuilder& scene) {
    Battle battle(scene, "pursuit");
    const auto mode = battle.Managers.Add<Pursuit>();
    battle.AddMatch(scene, *mode);
    battle.AddPool("EnemyFugitive", 4);
    mode->m_EnemySpawnPoints = scene.All("FugitiveSpawnPoint");
    mode->m_EnemyPassingTriggers = scene.AllFromLeft("PoliceLine");
    mode->m_AllySpawnPoints = scene.All("PolicePost");
    mode->m_EnemyExitTrigger = scene.GetOnly("EscapePoint");
    mode->m_EnemyDestination = scene.GetOnly("Border");
    mode->m_TargetDisplay = AddTargetDisplay(scene);
    mode->m_TargetDisplay->m_DisplayIndicatorDistance = 12;    // units; a fugitive at this distance has just left the view
});
}
}
